import { isRefusal } from '@/core/server/apiAnswer'

/**
 * Sends a change whose outcome the page shows, then reads how things stand, whichever way the call ended: the last seat
 * may have gone meanwhile. A lost answer is no failure when `isDone` finds that the server has acted; a refusal always is
 * one.
 */
export async function sendAndLook(
  send: () => Promise<unknown>,
  reload: () => Promise<void>,
  isDone: () => boolean,
): Promise<void> {
  try {
    await send()
  } catch (failure) {
    await reload()
    if (isRefusal(failure) || !isDone()) throw failure
    return
  }
  await reload()
}
