import {
  getAccountReference,
  getLedgerScope,
  getPurchaseIdentityKey,
} from '@/core/purchaseIdentity/identities'
import { showRechargePrompt } from '@/core/purchaseIdentity/recharge'
import { isRecord } from '@/core/server/isRecord'
import { path } from '@/core/server/path'
import { getJson, postJson } from '@/core/server/requestClient'
import { confirm } from '@/platform/dialogs'
import { storage } from '@/platform/storage'
import { tellGranted } from './useGranted'

/** What coins buy without an order: questions to an agent, or voice minutes. */
export interface CoinPurchaseItem {
  kind: 'BOT_COUNT' | 'VOICE_MINUTES'
  /** The agent, or the conversation that the minutes are for. */
  resourceId: string
  scope?: string
  /** Such as "T60". */
  packKey?: string
}

export interface CoinEntitlement {
  kind: CoinPurchaseItem['kind']
  uses?: number
  baseMinutes?: number
  bonusMinutes?: number
  seconds?: number
  months?: number
  days?: number
}

export interface CoinPurchaseQuote {
  canPurchase: boolean
  reason?: string
  balance: number
  amountCoin: number
  entitlement: CoinEntitlement
  serviceNotice?: string
  /** Of the price: sent back, so that nobody pays one they have not seen. */
  revision: string
}

export interface CoinPurchaseOrder {
  /** "COMPLETED", "REJECTED_NOT_CHARGED" and "REFUNDED" are final. */
  status: string
  entitlement?: CoinEntitlement
  /** How many coins are missing. */
  requiredCoin?: number
  reason?: string
  /** Everything that was settled on the way. */
  recoveredOrders?: CoinPurchaseOrder[]
}

/** A purchase that the server has not settled yet, as far as this device knows. */
interface PendingRequest {
  requestId: string
  revision?: string
}

/*
 * The journal of an item, and what moves it on. It is written before the server is asked, so nothing is ever charged
 * that the device does not know of.
 *
 *   journal    event                              journal    what the person sees
 *   empty      quote, "确认支付" declined          empty      nothing
 *   empty      confirmed, journal not writable    empty      nothing was sent
 *   empty      confirmed                          [request]  sending
 *   [request]  COMPLETED                          empty      it is theirs
 *   [request]  REJECTED_NOT_CHARGED               empty      why, and the way to more coins
 *   [request]  any other status, or no answer     [request]  still to be checked, do not buy again
 *   [request]  next tap                           -          asks about the same request, and buys nothing
 */
const finalStatuses = ['COMPLETED', 'REJECTED_NOT_CHARGED', 'REFUNDED']

const journalPrefix = 'coin-digital-pending-v2:'
/** Of an older version: one request a key, and a segment between ledger and account. */
const oldJournalPrefix = 'coin-digital-pending-v1:'

export function normalizeCoinPurchaseItem(value: unknown): CoinPurchaseItem {
  const { kind, resourceId, scope, packKey } = Object(value) as Partial<CoinPurchaseItem>
  if ((kind !== 'BOT_COUNT' && kind !== 'VOICE_MINUTES') || !/^[\w-]{1,128}$/.test(resourceId ?? ''))
    throw new Error('币购对象无效')
  return kind === 'BOT_COUNT'
    ? { kind, resourceId: resourceId! }
    : { kind, resourceId: resourceId!, scope, packKey }
}

const journalKey = (item: CoinPurchaseItem) =>
  `${journalPrefix}${getLedgerScope()}:${getAccountReference()}:${JSON.stringify(item)}`

export function writeCoinPurchaseJournal(key: string, requests: PendingRequest[]): void {
  try {
    if (requests.length) storage.setVerified(key, { requests })
    else storage.remove(key)
  } catch {
    throw new Error('未能保留原购买编号，未新增购买')
  }
}

function readJournal(key: string): PendingRequest[] {
  const { requests } = Object(storage.get(key))
  return Array.isArray(requests) ? requests : []
}

/** The item text of an older journal of this buyer; undefined for any other key. */
function readOldKey(key: string): string | undefined {
  if (!key.startsWith(oldJournalPrefix)) return undefined
  const [scope, , reference, ...item] = key.slice(oldJournalPrefix.length).split(':')
  return scope === getLedgerScope() && reference === getAccountReference() ? item.join(':') : undefined
}

function parseItem(text: string): CoinPurchaseItem | undefined {
  try {
    return normalizeCoinPurchaseItem(JSON.parse(text))
  } catch {
    return undefined
  }
}

/** Takes up what an older version has left of this item. */
function migrateJournal(key: string, item: CoinPurchaseItem): PendingRequest[] {
  const requests = [...readJournal(key)]
  const text = JSON.stringify(item)
  const oldKeys = storage
    .keys()
    .filter((old) => JSON.stringify(parseItem(readOldKey(old) ?? '')) === text)
    .filter((old) => typeof Object(storage.get(old)).requestId === 'string')
  for (const old of oldKeys) {
    const { requestId, revision } = storage.get(old) as PendingRequest
    if (!requests.some((request) => request.requestId === requestId)) requests.push({ requestId, revision })
  }
  if (oldKeys.length) writeCoinPurchaseJournal(key, requests)
  oldKeys.forEach(storage.remove)
  return requests
}

export const quoteCoinPurchase = (item: CoinPurchaseItem) =>
  postJson<CoinPurchaseQuote>('/coin/digital/quote', normalizeCoinPurchaseItem(item))

const running = new Map<string, Promise<CoinPurchaseOrder | undefined>>()

/**
 * Asks the buyer to confirm the price and charges it once. What an interrupted purchase has left is settled first, and
 * then nothing new is bought. Resolves undefined when the buyer declines, or when there is nothing to settle in
 * `reconcileOnly`.
 */
export async function purchaseWithCoins(
  value: CoinPurchaseItem,
  reconcileOnly = false,
): Promise<CoinPurchaseOrder | undefined> {
  const item = normalizeCoinPurchaseItem(value)
  const identity = getPurchaseIdentityKey()
  if (!identity) throw new Error('请先确认购买身份')
  const key = journalKey(item)
  const flight = running.get(key) ?? purchase(item, key, identity, reconcileOnly)
  running.set(key, flight)
  try {
    return await flight
  } finally {
    if (running.get(key) === flight) running.delete(key)
  }
}

export const buyWithCoins = (item: CoinPurchaseItem) => purchaseWithCoins(item)

async function purchase(item: CoinPurchaseItem, key: string, identity: string, reconcileOnly: boolean) {
  const assertBuyer = (message: string) => {
    if (getPurchaseIdentityKey() !== identity) throw new Error(message)
  }
  const pending = migrateJournal(key, item)
  if (pending.length) return reconcile(pending, key, item, assertBuyer, reconcileOnly)
  if (reconcileOnly) return undefined

  const quote = await quoteCoinPurchase(item)
  assertBuyer('购买身份已变化')
  if (!quote.canPurchase) throw new Error(quote.reason || '当前暂不能购买')
  if (quote.balance < quote.amountCoin) {
    void showRechargePrompt()
    throw new Error('余额不足，请充值后返回并重新确认；未购买')
  }
  const question = { title: `确认支付${quote.amountCoin}国学币`, message: describeOffer(quote) }
  if (!(await confirm(question).catch(() => false))) return undefined
  assertBuyer('购买身份已变化，未提交')

  const requestId = createRequestId()
  writeCoinPurchaseJournal(key, [{ requestId, revision: quote.revision }])
  const order = await postJson<CoinPurchaseOrder>('/coin/digital/purchase', {
    ...item,
    requestId,
    expectedRevision: quote.revision,
  })
  assertBuyer('购买已返回，请回原身份核对')
  if (order.status !== 'COMPLETED' && order.status !== 'REJECTED_NOT_CHARGED')
    throw new Error('原购买仍待核对，已保留编号，勿重复购买')
  writeCoinPurchaseJournal(key, [])
  if (order.status === 'REJECTED_NOT_CHARGED') {
    if ((order.requiredCoin ?? 0) > 0) void showRechargePrompt()
    throw new Error(order.reason || '原请求未扣费；核对后请重新确认')
  }
  tellGranted({ businessType: item.kind, targetId: item.resourceId, orderId: requestId })
  return order
}

async function reconcile(
  pending: PendingRequest[],
  key: string,
  item: CoinPurchaseItem,
  assertBuyer: (message: string) => void,
  reconcileOnly: boolean,
): Promise<CoinPurchaseOrder> {
  const settled: CoinPurchaseOrder[] = []
  for (const [index, { requestId }] of pending.entries()) {
    const order = await getJson<CoinPurchaseOrder>(path`/coin/digital/orders/${requestId}`)
    assertBuyer('购买身份已变化，请回原身份核对')
    if (!finalStatuses.includes(order.status)) throw new Error('原购买仍待核对，未重复提交')
    settled.push(order)
    writeCoinPurchaseJournal(key, pending.slice(index + 1))
  }
  const completed = settled.findLast(({ status }) => status === 'COMPLETED')
  if (completed) {
    tellGranted({ businessType: item.kind, targetId: item.resourceId, orderId: '' })
    return { ...completed, recoveredOrders: settled }
  }
  const rejected = settled.find(({ status }) => status === 'REJECTED_NOT_CHARGED')
  if (!rejected) return settled.at(-1)!
  if (!reconcileOnly && (rejected.requiredCoin ?? 0) > 0) void showRechargePrompt()
  throw new Error(rejected.reason || '原请求明确未扣费，请核对后重新确认')
}

/** "40分钟，其中包含赠送10分钟；有效30天。仅本场景使用，售后请联系客服。" */
export function describeOffer({ entitlement, serviceNotice }: CoinPurchaseQuote): string {
  const { kind, uses = 0, baseMinutes = 0, bonusMinutes = 0, months, days } = entitlement
  const content =
    kind === 'BOT_COUNT' ? `${uses}次` : `${baseMinutes + bonusMinutes}分钟，其中包含赠送${bonusMinutes}分钟`
  const validity = months === 12 ? '购买成功起一年内使用' : `有效${days}天`
  return `${content}；${validity}。${serviceNotice || '仅本场景使用，售后请联系客服。'}`
}

function createRequestId(): string {
  const random = (length: number) =>
    Math.random()
      .toString(36)
      .slice(2, 2 + length)
  return `cd${Date.now().toString(36)}${random(12)}${random(8)}`
}

const brokenJournal = '有原币购记录尚待售后核对，请保留应用数据，勿重复购买'

/** The items with an unsettled purchase of the present buyer, for a page that settles them. */
export function listPendingCoinPurchases(): CoinPurchaseItem[] {
  const identity = getPurchaseIdentityKey()
  if (!identity) return []
  const prefix = `${journalPrefix}${getLedgerScope()}:${getAccountReference()}:`
  const items = new Map<string, CoinPurchaseItem>()
  for (const key of storage.keys()) {
    const isOld = !key.startsWith(prefix)
    const text = isOld ? readOldKey(key) : key.slice(prefix.length)
    if (text === undefined) continue
    const requests = readStoredRequests(key, isOld)
    const item = parseItem(text)
    const isSound = requests.every((request) => isRecord(request) && isId(request.requestId))
    if (!item || !isSound) throw new Error(brokenJournal)
    if (requests.length) items.set(JSON.stringify(item), item)
  }
  if (getPurchaseIdentityKey() !== identity) throw new Error('购买身份已变化，请回原账号核对')
  return [...items.values()]
}

const isId = (value: unknown) => typeof value === 'string' && value !== ''

function readStoredRequests(key: string, isOld: boolean): unknown[] {
  try {
    const stored = storage.get(key)
    if (isOld) return [stored]
    const { requests } = Object(stored)
    if (Array.isArray(requests)) return requests
  } catch {}
  throw new Error(brokenJournal)
}
