import { type Account, describePerson } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { readText, readWhole } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { postToRoom } from '@server/im/rooms'
import { openChatGroup } from '@server/live/rooms/describeRoom'
import { recordEvent } from '@server/live/rooms/events'
import { giftCatalogue } from '@server/live/rooms/giftCatalogue'
import { needRoom, type Room } from '@server/live/rooms/rooms'
import { spendCoins } from '@server/payments/coins'
import { giftScene, needMaySpend } from './giftLimits'
import { needMayGive } from './rights'

function give(user: Account, room: Room, body: Record<string, unknown>, refId: string) {
  const gift = giftCatalogue.find(({ id }) => id === body.giftId)
  const quantity = readWhole(body.quantity ?? 1, 1, 999)
  if (!gift) throw new Refusal('这件礼物已下架', 404, 404)
  if (!quantity) throw new Refusal('一次可以送出 1 到 999 件')
  const { id: giftId, name, level } = gift
  const totalCoin = gift.priceCoin * quantity
  needMayGive(room, user.id)
  needMaySpend(user, totalCoin)

  const host = describePerson(room.hostId).nickname
  const use = { scene: giftScene, description: `送给${host}：${name}`, refId }
  const givenCoin = spendCoins(user.id, totalCoin, use)
  const gave = { kind: 'gift' as const, giftId, name, quantity, totalCoin, givenCoin }
  const { id, createdAt } = recordEvent(room, user.id, gave)
  const message = { type: 'LIVE_GIFT', recordId: id, giftId, giftName: name, quantity }
  postToRoom(openChatGroup(room), user.id, { data: JSON.stringify(message) })
  return { id, giftId, quantity, totalCoin, liveRoomId: room.id, createdAt, gift: { name, icon: '', level } }
}

/** By giver and request key. */
const given = keep(() => new Map<string, ReturnType<typeof give>>())

/** A key that is known gets its record again, whatever has become of the room, the limits or the coins. */
export function giveOnce(user: Account, roomId: string, body: Record<string, unknown>) {
  const key = readText(body.idempotencyKey)
  if (!/^[\w:-]{8,128}$/.test(key)) throw new Refusal('缺少请求编号')
  const refId = `${user.id}:${key}`
  const record = given.records.get(refId) ?? give(user, needRoom(roomId, user.id), body, refId)
  given.records.set(refId, record)
  return { ...record, userId: user.id, user: describePerson(user.id) }
}
