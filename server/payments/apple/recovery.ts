import { Refusal, success } from '@server/base/answers'
import { readBody, readText, readWhole } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { Hono } from 'hono'
import { intents } from './direct'

/** Lets whoever holds a receipt read that one item for a while. */
interface Pass {
  capability: string
  businessType: string
  targetId: string
  expiresAt: number
  ledgerScope: string
}

const passes = keep((): Pass[] => [])

export const routes = new Hono()

routes.get('/apple-iap/receipt-recovery/options', (c) => c.json(success({ enabled: true })))

function makeCapability(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(32))
  return btoa(String.fromCharCode(...bytes))
    .replace(/=+$/, '')
    .replaceAll('+', '-')
    .replaceAll('/', '_')
}

routes.post('/apple-iap/receipt-recovery/recover', async (c) => {
  const { businessType, targetId, receiptBase64 } = await readBody(c)
  const intent = intents.records.find(
    ({ offer, ...one }) =>
      btoa(one.transactionId ?? '') === receiptBase64 &&
      one.status === 'FULFILLED' &&
      offer.businessType === businessType &&
      offer.targetId === targetId,
  )
  if (!intent) throw new Refusal('此收据中没有该项内容，请联系售后核对')
  const pass: Pass = {
    capability: makeCapability(),
    businessType: intent.offer.businessType,
    targetId: intent.offer.targetId,
    expiresAt: Date.now() + 30 * 60_000,
    ledgerScope: intent.ledgerScope!,
  }
  passes.records.push(pass)
  return c.json(success(pass))
})

/** The list of what was bought, or with `itemId` one lesson or post of it. */
type ReceiptReader = (targetId: string, itemId: string, page: number) => object | Promise<object>

const readers = new Map<string, ReceiptReader>()

/** An area says what the holder of a receipt for its goods may read. */
export function addReceiptReader(businessType: string, read: ReceiptReader): void {
  readers.set(businessType, read)
}

routes.post('/apple-iap/receipt-recovery/content', async (c) => {
  const { capability, resourceId, page } = await readBody(c)
  const pass = passes.records.find((one) => one.capability === capability && one.expiresAt > Date.now())
  if (!pass) throw new Refusal('临时阅读凭据已失效', 403, 403)
  const read = readers.get(pass.businessType)
  if (!read) throw new Refusal('该内容暂不支持临时阅读', 404, 404)
  return c.json(success(await read(pass.targetId, readText(resourceId), readWhole(page, 1, 1000) ?? 1)))
})
