import { findAccount, hasRole, memberId, readerId, stationMasterId } from '@server/base/accounts'
import { fellows } from '@server/base/fellows'
import { firstOperatorId } from '@server/business/partners/firstStations'
import { countUsedQuota, operators } from '@server/business/partners/operators'
import { findStationOf, stations } from '@server/business/partners/stations'
import { rooms } from '@server/live/rooms/rooms'
import { callAs } from '@server/testing/callAs'
import { payWhatWaits } from '@server/testing/payWhatWaits'
import { expect, test } from 'vitest'
import { listPinnable } from './boards'

const application = { name: '砚边书屋', code: 'YANBIAN', operatorId: 'op3f2a9c1e' }
const apply = (userId: string, changes = {}) =>
  callAs(userId, 'POST /station/apply', { ...application, ...changes })

async function payFor(userId: string) {
  const targetId = findStationOf(userId)!.id
  const { data } = await callAs(userId, 'POST /shop/orders', { type: 'STATION_MASTER', targetId, amount: 1 })
  await callAs(userId, `POST /shop/orders/${data.id}/pay/native`)
  payWhatWaits()
}

test.each([
  [{ code: 'xiling' }, '该推广码已被使用，请换一个'],
  [{ code: 'abc' }, '推广码至少 4 位'],
  [{ code: 'a/b?c' }, '推广码只能使用字母和数字'],
  [{ operatorId: 'OP00000000' }, '运营商邀请码无效'],
])('an application with %j is refused', async (changes, message) => {
  expect(await apply(readerId, changes)).toMatchObject({ message })
  expect(findStationOf(readerId)).toBeUndefined()
})

test('an application sent twice makes one station, and only its payment opens it and takes a place', async () => {
  const [operator] = operators.records
  const used = countUsedQuota(operator)
  await apply(readerId)
  await apply(readerId)
  expect(stations.records.filter(({ userId }) => userId === readerId)).toHaveLength(1)
  expect(countUsedQuota(operator)).toBe(used)
  expect((await callAs(undefined, 'GET /station/brand/YANBIAN/template')).code).toBe(404)

  await payFor(readerId)
  expect(countUsedQuota(operator)).toBe(used + 1)
  expect(hasRole(findAccount(readerId)!, 'STATION_MASTER')).toBe(true)
  expect((await callAs(undefined, 'GET /station/brand/YANBIAN/template')).data.name).toBe('砚边书屋')
})

test('of two applicants for the last place, the second to pay opens on their own', async () => {
  const [operator] = operators.records
  operator.containQuota = countUsedQuota(operator) + 1
  await apply(readerId)
  await apply(memberId, { code: 'ZHIXIA' })
  await payFor(readerId)
  await payFor(memberId)
  expect([readerId, memberId].map((id) => findStationOf(id)?.operatorId)).toEqual([
    firstOperatorId,
    undefined,
  ])
  expect((await callAs(undefined, `GET /station/operator-invite/${firstOperatorId}`)).message).toContain(
    '名额已用完',
  )
})

test.each([
  ['in service', stationMasterId, 210 + 365],
  ['expired', fellows[5].id, 365],
])('renewing a station that is %s', async (_, userId, days) => {
  await payFor(userId)
  const left = (Date.parse(findStationOf(userId)!.expireAt!) - Date.now()) / 86_400_000
  expect(Math.abs(left - days)).toBeLessThan(3)
})

test.each([
  'GET /station-pinned/9001',
  'PUT /station-pinned/9001/batch',
  `GET /station/my/customers/${fellows[7].id}/timeline`,
])('another master is refused: %s', async (call) => {
  expect((await callAs(fellows[0].id, call)).code).toBe(403)
})

test('a pinned live shows to who came by the code until it ends; a course cannot stand on its board', async () => {
  const pin = ({ id, contentType }: { id: string; contentType: string }) =>
    callAs(stationMasterId, 'PUT /station-pinned/9001/batch', {
      board: 'live',
      slots: [{ slotIndex: 2, contentType, contentId: id }],
    })
  const readRail = async () =>
    (await callAs(undefined, 'GET /public/station-pinned?board=live&ref=XILING')).data.items
  const [live] = listPinnable('live')
  await pin(live)
  expect((await pin(listPinnable('course')[0])).code).toBe(400)
  expect(await readRail()).toMatchObject([{ id: live.id, contentType: 'live_room' }])
  rooms.records.find(({ id }) => id === live.id)!.status = 'ENDED'
  expect(await readRail()).toEqual([])
})
