import type { LedgerScope } from '@/core/purchaseIdentity/guestIdentity'
import {
  getAccountReference,
  getLedgerScope,
  getPurchaseIdentityKey,
} from '@/core/purchaseIdentity/identities'
import { path } from '@/core/server/path'
import { getJson } from '@/core/server/requestClient'
import { storage } from '@/platform/storage'

/**
 * A question to an agent may cost money, and is charged once or not at all. So the device keeps a ticket of the latest
 * one, for each ledger, account and agent:
 *
 * | from            | what happens                                   | to                     | a question leaves |
 * | --------------- | ---------------------------------------------- | ---------------------- | ----------------- |
 * | none, COMPLETED | a question is asked                            | PENDING, with a new id | once it is stored |
 * | PENDING         | it is given up before it has left the device   | none                   | no                |
 * | PENDING         | its answer comes                               | COMPLETED              |                   |
 * | PENDING         | it fails, the page is left, the app is closed  | PENDING                |                   |
 * | PENDING         | next question: the server says "closed"        | COMPLETED              | no                |
 * | PENDING         | next question: the server says anything else   | PENDING                | no                |
 * | damaged         | a question is asked                            | damaged                | no                |
 */
interface UsageTicket {
  requestId: string
  state: 'PENDING' | 'COMPLETED'
}

/** What became of a request. Only "DELIVERED", "RELEASED" and "REJECTED_NOT_CHARGED" can be final. */
export interface BotUsageStatus {
  status: string
  requestId?: string
  reason?: string
  chargedCoin?: number
}

/** Each step leaves a newer ticket alone, such as that of another tab. */
export interface UsageTicketHandle {
  requestId: string
  markDispatched(): void
  cancelBeforeDispatch(): void
  complete(): void
}

export const makeUsageTicketKey = (agentId: string, accountReference: string, ledger: LedgerScope): string =>
  `bot_usage_request_v1:${ledger === 'SANDBOX' ? 'SANDBOX:' : ''}${accountReference}:${agentId}`

const makeUsageRequestId = () =>
  `bot-use-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 14)}`

function readUsageTicket(key: string): UsageTicket | undefined {
  try {
    const stored = storage.get(key)
    if (stored === undefined) return undefined
    const { requestId, state } = Object(stored)
    const isId = typeof requestId === 'string' && /^[\w.:-]{8,128}$/.test(requestId)
    if (isId && (state === 'PENDING' || state === 'COMPLETED')) return { requestId, state }
  } catch {} // what cannot be read is damaged too
  throw new Error('原计量记录待核，请保留应用数据')
}

function writeUsageTicket(key: string, ticket: UsageTicket): void {
  try {
    storage.setVerified(key, ticket)
  } catch (cause) {
    throw new Error('无法保存本次计量号，尚未开始请求', { cause })
  }
}

function completeUsageTicket(key: string, requestId: string): void {
  if (readUsageTicket(key)?.requestId === requestId) writeUsageTicket(key, { requestId, state: 'COMPLETED' })
}

/** Nothing for a request that may still be charged. */
function describeClosed(usage: BotUsageStatus, requestId: string): string | undefined {
  const { status, reason = '', chargedCoin = 0 } = usage
  if (status === 'DELIVERED')
    return `原请求已完成，实际扣${chargedCoin}币；此处只核计量，不重复生成。请另发新问题`
  if (status === 'RELEASED') return '原请求已释放，未再次生成；如仍需解答，请另发新问题'
  const isRefused =
    status === 'REJECTED_NOT_CHARGED' && ['RATE_NOT_CONFIGURED', 'INSUFFICIENT_COIN'].includes(reason)
  return isRefused && usage.requestId === requestId
    ? '原请求已释放：服务端已确认未扣币、未启动模型，请核对余额或费率后另发新问题'
    : undefined
}

/** Resolves what the person is told of an earlier request. */
async function settle(agentId: string, key: string, requestId: string): Promise<string> {
  const identity = getPurchaseIdentityKey()
  const usage = await getJson<BotUsageStatus | null>(path`/bots/${agentId}/usage/${requestId}`)
  if (identity !== getPurchaseIdentityKey()) return '对话账号或环境已变化，请回原账号核对'
  const closed = usage && describeClosed(usage, requestId)
  if (closed) completeUsageTicket(key, requestId)
  return closed || '原请求仍在处理中或计量待核，本次未重复发送'
}

/** A ticket that stays open for this is looked up before the next question. */
function tidy(step: () => void): void {
  try {
    step()
  } catch {}
}

/**
 * For somebody with a purchase identity, before each question. Rejects, with the text to show, when nothing may be
 * sent: always after an earlier request has been looked up, such as that of a failed question.
 */
export async function prepareUsageTicket(
  agentId: string,
  failedRequestId?: string,
): Promise<UsageTicketHandle> {
  const key = makeUsageTicketKey(agentId, getAccountReference(), getLedgerScope())
  const earlier = readUsageTicket(key)
  const openId = failedRequestId ?? (earlier?.state === 'PENDING' ? earlier.requestId : undefined)
  if (openId) throw new Error(await settle(agentId, key, openId))

  const requestId = makeUsageRequestId()
  writeUsageTicket(key, { requestId, state: 'PENDING' })
  let hasLeft = false
  return {
    requestId,
    markDispatched() {
      hasLeft = true
    },
    cancelBeforeDispatch: () =>
      tidy(() => {
        const ticket = readUsageTicket(key)
        if (!hasLeft && ticket?.requestId === requestId && ticket.state === 'PENDING') storage.remove(key)
      }),
    complete: () => tidy(() => completeUsageTicket(key, requestId)),
  }
}
