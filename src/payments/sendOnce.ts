import { isRefusal } from '@/core/server/apiAnswer'
import { getCurrentUserId } from '@/core/session/session'
import { readStorage, removeStorage, storage } from '@/platform/storage'
import { createUuid } from '@/platform/uuid'

const keyOf = (wish: string) => `open_request_v1:${getCurrentUserId()}:${wish}`

/** Whether this wish has been sent and its outcome is not known: it may be paid already. */
export const isUnsettled = (wish: string): boolean => Boolean(readStorage<string>(keyOf(wish)))

/**
 * For a call that must not be done twice. Until its outcome is known, also after a restart, the same `wish` of the same
 * person is sent under the same id. The wish is stored on the device, so it holds no secret.
 *
 *     sendOnce(`exchange:${productId}`, (requestId) => postJson('/users/me/points/exchange', { productId, requestId }))
 */
export async function sendOnce<Answer>(
  wish: string,
  send: (requestId: string) => Promise<Answer>,
  createId: () => string = createUuid,
): Promise<Answer> {
  const key = keyOf(wish)
  const requestId = readStorage<string>(key) || createId()
  try {
    storage.setVerified(key, requestId)
  } catch {
    throw new Error('无法保存请求编号，未提交，请清理存储空间后重试')
  }
  try {
    const answer = await send(requestId)
    removeStorage(key)
    return answer
  } catch (error) {
    if (isRefusal(error)) removeStorage(key)
    throw error
  }
}
