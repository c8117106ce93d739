import { Refusal } from '@server/base/answers'
import { readOptional, readText, readTexts, readWords } from '@server/base/readBody'
import { findProduct } from '@server/shop/products'
import { readMoney, roundPrice } from '@/core/format'
import { toOrientation, toQuality } from '@/live/service/liveRoom'

type Body = Record<string, unknown>

const mostProducts = 5

export function readProductIds(sent: unknown): string[] {
  const ids = [...new Set(readTexts(sent))]
  if (ids.length > mostProducts) throw new Refusal(`最多挂车 ${mostProducts} 件商品`)
  if (!ids.every(findProduct)) throw new Refusal('有商品已下架，请移除后重试')
  return ids
}

function readPrice({ chargeType, chargePrice }: Body): number {
  if (chargeType !== 'PAID') return 0
  const price = roundPrice(readMoney(chargePrice))
  if (price <= 0 || price > 9999) throw new Refusal('收费金额应在 0.01 到 9999 元之间')
  return price
}

function readStartTime(sent: unknown): string | undefined {
  if (!readText(sent)) return undefined
  const start = Date.parse(readText(sent))
  if (Number.isNaN(start)) throw new Refusal('开播时间格式不正确')
  if (start <= Date.now()) throw new Refusal('开播时间必须晚于当前时间')
  return new Date(start).toISOString()
}

/** What a host says of a room, when it is made and when it is changed. */
export function readRoomDraft(body: Body) {
  const draft = {
    title: readWords(body.title, '直播标题', 30),
    description: readOptional(body.description, '直播介绍', 500),
    cover: readText(body.cover),
    price: readPrice(body),
    quality: toQuality(body.quality),
    orientation: toOrientation(body.orientation),
    startTime: readStartTime(body.startTime),
    productIds: readProductIds(body.productIds),
  }
  if (draft.startTime && !(draft.cover && draft.description)) throw new Refusal('预告需要首图和直播介绍')
  return draft
}
