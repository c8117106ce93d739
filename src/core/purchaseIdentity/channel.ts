import { apiBasePath, apiOrigin, buildClientHeaders } from '@/core/config/buildSettings'
import { type ApiEnvelope, RequestError, toEnvelope } from '@/core/server/apiAnswer'
import { createSessionChangedError } from '@/core/session/session'
import { sendRequest } from '@/platform/http'

export interface PurchaseCall {
  address: string
  method: string
  body?: unknown
  timeout: number
  /** The header of that name, read at the last moment; empty for none. */
  getAuthorization: () => string
  /** Whether the buyer is still the one who asked. */
  isCurrent: () => boolean
  beforeSend?: () => void
  /** What to say when there is no answer: the server may have done it all the same. */
  lostText: string
}

/**
 * Sends exactly once: no renewed token and no second attempt may repeat a purchase. An answer that comes after the buyer
 * has changed is dropped.
 */
export async function sendPurchaseCall(
  call: PurchaseCall,
): Promise<{ status: number; envelope: ApiEnvelope; isSuccess: boolean }> {
  const assertCurrent = () => {
    if (!call.isCurrent()) throw createSessionChangedError()
  }
  await Promise.resolve() // the caller holds its promise before anything leaves
  assertCurrent()
  const authorization = call.getAuthorization()
  call.beforeSend?.()
  const answer = await sendRequest({
    url: apiOrigin + apiBasePath + call.address,
    method: call.method,
    headers: {
      'Content-Type': 'application/json',
      ...buildClientHeaders(),
      ...(authorization && { Authorization: authorization }),
    },
    body: call.body,
    timeout: call.timeout,
  }).catch(() => undefined)
  assertCurrent()
  if (!answer) throw new RequestError(call.lostText)

  const { status } = answer
  const envelope = toEnvelope(answer.data)
  return { status, envelope, isSuccess: status >= 200 && status < 300 && envelope.code === 200 }
}
