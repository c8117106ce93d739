import { calligrapherId, practitionerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { addPersonalData } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import { onRoom } from '@server/live/rooms/life'
import { listRoomsOf, type Room, secondsOnAir } from '@server/live/rooms/rooms'
import { coinRate, spendCoins } from '@server/payments/coins'
import type { LiveQuota, QualityPackage } from '@/live/service/studioRecords'

type PaidQuality = QualityPackage['quality']

const offers: [quality: PaidQuality, name: string, minutes: number, priceCoin: number][] = [
  ['hd', '高清 · 单场包', 60, 90],
  ['hd', '高清 · 连讲包', 300, 390],
  ['hd', '高清 · 学期包', 1200, 1380],
  ['uhd', '超清 · 单场包', 90, 270],
  ['uhd', '超清 · 雅集包', 300, 780],
]

export const qualityPackages: QualityPackage[] = offers.map(([quality, name, minutes, priceCoin]) => ({
  id: `${quality}-${minutes}`,
  name,
  quality,
  minutes,
  priceCoin,
  priceYuan: priceCoin / coinRate,
}))

/** Bought under a request's id, or, below 0, used by the room of that id. */
interface MinutesEntry {
  userId: string
  quality: PaidQuality
  minutes: number
  refId: string
  createdAt: string
}

const entries = keep((): MinutesEntry[] => [
  { userId: practitionerId, quality: 'hd', minutes: 125, refId: '', createdAt: daysAgo(20) },
  { userId: calligrapherId, quality: 'hd', minutes: 300, refId: '', createdAt: daysAgo(6) },
])

const listEntries = (userId: string) => entries.records.filter((entry) => entry.userId === userId)

const findEntry = (userId: string, refId: string) => listEntries(userId).find((one) => one.refId === refId)

const countLeft = (userId: string, quality: PaidQuality) =>
  listEntries(userId).reduce((sum, entry) => sum + (entry.quality === quality ? entry.minutes : 0), 0)

/** Takes each minute that has begun. A room that needs more than there are goes on in basic quality. */
export function useUpMinutes(room: Room): void {
  const { id, hostId, quality } = room
  if (quality === 'basic') return
  let used = findEntry(hostId, id)
  if (!used) {
    used = { userId: hostId, quality, minutes: 0, refId: id, createdAt: daysAgo(0) }
    entries.records.push(used)
  }
  const due = Math.floor(secondsOnAir(room) / 60) + 1 + used.minutes
  const left = countLeft(hostId, quality)
  used.minutes -= Math.min(due, left)
  if (due > left) room.quality = 'basic'
}

onRoom('started', useUpMinutes)
onRoom('ended', useUpMinutes)

function catchUp(userId: string): void {
  for (const room of listRoomsOf(userId)) if (room.status === 'LIVING') useUpMinutes(room)
}

export function describeQuota(userId: string): LiveQuota {
  catchUp(userId)
  return { hdMinutes: countLeft(userId, 'hd'), uhdMinutes: countLeft(userId, 'uhd') }
}

/** The same request again buys nothing. */
export function buyPackage(userId: string, packageId: string, requestId: string): void {
  const refId = `${userId}:${requestId}`
  if (findEntry(userId, refId)) return
  const offer = qualityPackages.find(({ id }) => id === packageId)
  if (!offer) throw new Refusal('时长包不存在或已下架', 404, 404)
  catchUp(userId) // new minutes do not pay for a time when there were none
  const { name, quality, minutes, priceCoin } = offer
  spendCoins(userId, priceCoin, { scene: 'live_quality', description: `直播时长包：${name}`, refId })
  entries.records.push({ userId, quality, minutes, refId, createdAt: daysAgo(0) })
}

addPersonalData('orders', 'liveMinutes', { read: listEntries })
