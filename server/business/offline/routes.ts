import { grantRole, hasRole, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { waitForReview } from '@server/base/later'
import { readBody, readText, readWords } from '@server/base/readBody'
import { Hono } from 'hono'
import { makeVenue, venues } from './venues'

export const routes = new Hono()

/** Sent again while it waits, as after a lost answer, it amends the same application. */
routes.post('/offline/stations', async (c) => {
  const [user, body] = [needUser(c), await readBody(c)]
  if (hasRole(user, 'STATION_OFFLINE_OWNER')) throw new Refusal('你已开通线下驿站')
  const phone = readText(body.phone)
  if (!/^[\d-]{7,13}$/.test(phone)) throw new Refusal('联系电话格式不正确')
  const facts = {
    name: readWords(body.name, '驿站名称', 50),
    city: readWords(body.city, '所在城市', 20),
    address: readWords(body.address, '详细地址', 500),
    phone,
  }
  const applied = venues.records.find(({ ownerId, status }) => ownerId === user.id && status === 'PENDING')
  const venue = applied
    ? Object.assign(applied, facts)
    : makeVenue({ ...facts, id: crypto.randomUUID(), ownerId: user.id, status: 'PENDING' })
  if (!applied) venues.records.push(venue)
  waitForReview({
    id: `station-${venue.id}`,
    targetType: 'VENUE_DESK',
    title: `驿站「${venue.name}」`,
    userId: user.id,
    approve() {
      venue.status = 'ACTIVE'
      grantRole(user, 'STATION_OFFLINE_OWNER', venue.id)
    },
    refuse: () => (venue.status = 'REJECTED'),
  })
  return c.json(success(venue))
})
