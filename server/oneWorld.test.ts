import { beforeEach, describe, expect, test } from 'vitest'
import {
  calligrapherId,
  classicistId,
  geomancerId,
  memberId,
  merchantId,
  poetId,
  practitionerId,
  readerId,
  teaMasterId,
} from './base/accounts'
import { orders, refundOrder } from './orders/orders'
import { callAs } from './testing/callAs'
import { payWhatWaits } from './testing/payWhatWaits'

/** What one person does shows wherever others look for it, and is gone from there when it is taken back. */
type Place = [who: string, call: string]

const shows = async ([who, call]: Place, text: string) =>
  JSON.stringify((await callAs(who, call)).data).includes(text)

const findPlaces = async (places: Place[], text: string) => {
  const found = []
  for (const place of places) if (await shows(place, text)) found.push(place[1])
  return found
}

const callsOf = (places: Place[]) => places.map(([, call]) => call)

describe('what is bought', () => {
  const buy = async (body: object) => {
    const { data } = await callAs(readerId, 'POST /shop/orders', { amount: 1, ...body })
    await callAs(readerId, `POST /shop/orders/${data.id}/pay/native`)
    payWhatWaits()
    return orders.records.find(({ id }) => id === data.id)!
  }

  test.each<[name: string, body: object, kept: Place[], owned: Place[]]>([
    [
      '子平入门十二讲',
      { type: 'COURSE', targetId: '1001' },
      [
        [readerId, 'GET /shop/orders/my'],
        [practitionerId, 'GET /notifications'],
        [practitionerId, 'GET /practitioner/ledger'],
      ],
      [[readerId, 'GET /courses/my']],
    ],
    [
      '子平命理研习社',
      { type: 'CIRCLE_JOIN', targetId: '101' },
      [
        [readerId, 'GET /shop/orders/my'],
        [practitionerId, 'GET /notifications'],
        [practitionerId, 'GET /practitioner/ledger'],
      ],
      [[readerId, 'GET /circles/my']],
    ],
    [
      '歙砚 · 眉纹抄手砚',
      { type: 'PRODUCT', targetId: '5003', addressId: '601' },
      [
        [readerId, 'GET /shop/orders/my'],
        [merchantId, 'GET /notifications'],
        [merchantId, 'GET /merchant-backend/orders'],
      ],
      [],
    ],
  ])('%s', async (name, body, kept, owned) => {
    const income = async () => (await callAs(practitionerId, 'GET /users/wallet/withdraw-info')).data
    const sales = async () => (await callAs(merchantId, 'GET /merchant-backend/revenue')).data.totalSales
    const before = [await income(), await sales()]
    expect(await findPlaces(owned, name)).toEqual([])
    const order = await buy(body)
    expect(await findPlaces([...kept, ...owned], name)).toEqual(callsOf([...kept, ...owned]))
    expect([await income(), await sales()]).not.toEqual(before)
    refundOrder(order)
    expect(await findPlaces(owned, name)).toEqual([])
    expect([await income(), await sales()]).toEqual(before)
  })
})

test('a post is in the feed, its circle and its author’s page until it is deleted', async () => {
  const content = '临《九成宫》第三日，横画总是抖。'
  const { data } = await callAs(readerId, 'POST /circles/105/posts', { content })
  const places: Place[] = [
    [memberId, 'GET /recommend/smart-feed/feed'],
    [memberId, 'GET /circles/105/posts'],
    [memberId, 'GET /circles/activities'],
    [memberId, `GET /users/${readerId}/published`],
  ]
  expect(await findPlaces(places, data.id)).toEqual(callsOf(places))
  await callAs(readerId, `DELETE /circles/105/posts/${data.id}`)
  expect(await findPlaces(places, data.id)).toEqual([])
})

describe('the counts of one person', () => {
  beforeEach(() => callAs(memberId, `POST /users/${practitionerId}/follow`))

  test.each([readerId, practitionerId, classicistId, poetId, calligrapherId, geomancerId, teaMasterId])(
    'are the same on their own page, on the one that others see and in the list of hosts: %s',
    async (id) => {
      const { stats } = (await callAs(id, 'GET /users/me/summary')).data
      const { followerCount, followingCount, likeCount } = (
        await callAs(memberId, `GET /users/${id}/public-profile`)
      ).data.stats
      expect({ followers: followerCount, following: followingCount, likes: likeCount }).toEqual(stats)
      const { items } = (await callAs(memberId, 'GET /live/hosts?pageSize=50')).data
      const host = items.find(({ hostId }: { hostId: string }) => hostId === id)
      if (host) expect(host).toMatchObject({ followers: stats.followers, likes: stats.likes })
    },
  )
})
