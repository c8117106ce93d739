import { formatClockTime, formatDate, readMoney } from '@/core/format'
import type { LiveOrientation, LiveQuality, LiveVisibility } from '@/live/service/liveRoom'
import type { RoomProductItem } from '@/live/service/readRoom'
import type { LiveRoomForm, RoomDraft } from '@/live/service/studioRecords'

/** What the host has entered. */
export interface RoomForm {
  title: string
  description: string
  cover: string
  orientation: LiveOrientation
  quality: LiveQuality
  chargeType: RoomDraft['chargeType']
  priceText: string
  products: RoomProductItem[]
  circleId: string
  visibility: LiveVisibility
  /** 2025-03-05 and 09:05, on this device's clock. */
  date: string
  time: string
}

export const makeBlankForm = (): RoomForm => ({
  title: '',
  description: '',
  cover: '',
  orientation: 'portrait',
  quality: 'basic',
  chargeType: 'FREE',
  priceText: '',
  products: [],
  circleId: '',
  visibility: 'CIRCLE_ONLY',
  date: '',
  time: '',
})

export const toForm = (room: LiveRoomForm): RoomForm => ({
  title: room.title,
  description: room.description,
  cover: room.cover,
  orientation: room.orientation,
  quality: room.quality,
  chargeType: room.chargeType,
  priceText: room.chargePrice > 0 ? String(room.chargePrice) : '',
  products: room.products,
  circleId: room.circleId,
  visibility: room.visibility,
  date: formatDate(room.startTime),
  time: formatClockTime(room.startTime),
})

/** Empty for a room that begins at once, as it does with only a date or only a time. */
export function scheduledStartOf({ date, time }: RoomForm): string {
  const start = new Date(date && time ? `${date}T${time}` : Number.NaN)
  return Number.isNaN(start.getTime()) ? '' : start.toISOString()
}

export const startsAtOnce = (form: RoomForm) => form.orientation === 'portrait' && !scheduledStartOf(form)

/** The first thing that is missing, in the words for the host; empty when nothing is. */
export function findGap(form: RoomForm): string {
  if (!form.title.trim()) return '请输入直播标题'
  if (!form.circleId) return '请选择直播所属圈子'
  if (!scheduledStartOf(form)) return ''
  if (!form.cover) return '发布预告前请上传首图'
  return form.description.trim() ? '' : '发布预告前请填写直播介绍'
}

export const hasBadPrice = ({ chargeType, priceText }: RoomForm): boolean =>
  chargeType === 'PAID' && !readMoney(priceText)

/** What is null or empty here is taken back from the room. */
export const toChanges = (form: RoomForm) =>
  ({
    title: form.title.trim(),
    description: form.description.trim() || undefined,
    cover: form.cover || undefined,
    chargeType: form.chargeType,
    chargePrice: form.chargeType === 'PAID' ? readMoney(form.priceText) : null,
    quality: form.quality,
    orientation: form.orientation,
    productIds: form.products.map(({ id }) => id),
    startTime: scheduledStartOf(form) || null,
  }) satisfies RoomDraft

export function toNewRoom(form: RoomForm): RoomDraft {
  const { chargePrice, productIds, startTime, ...common } = toChanges(form)
  return {
    ...common,
    circleId: form.circleId,
    visibility: form.visibility,
    chargePrice: chargePrice ?? undefined,
    productIds: productIds.length ? productIds : undefined,
    startTime: startTime ?? undefined,
  }
}
