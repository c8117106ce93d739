import { fireEvent, screen } from '@testing-library/dom'
import { expect, onTestFinished, vi } from 'vitest'
import { visit } from './visit'

export const watchPage = '/pkg-live/watch/index'

/** Lets the fake clock run until this holds. */
export async function passUntil(holds: () => unknown): Promise<void> {
  async function holdsByNow() {
    await vi.dynamicImportSettled() // however slow the machine, no time passes while code is fetched
    if (await holds()) return true
    await vi.advanceTimersByTimeAsync(200)
    return false
  }
  await expect.poll(holdsByNow, { interval: 5, timeout: 30_000, message: String(holds) }).toBe(true)
}

/** The tea master's live, unless another is named. What the page says as it closes is waited for: it would sign the next test's person out. */
export async function openRoom(id = '6009'): Promise<void> {
  onTestFinished(async () => {
    await vi.dynamicImportSettled() // the chat signs in once its code has come
    for (let round = 0; round < 5; round++) await new Promise((done) => setTimeout(done))
  })
  await visit(`${watchPage}?id=${id}`)
}

/** Resolves when it plays and the viewer's rights are known. */
export async function enterRoom(): Promise<void> {
  await openRoom()
  await screen.findByLabelText('直播画面')
  await screen.findByText(/茶渣别留在壶里过夜/)
}

export async function swipe(): Promise<void> {
  const hint = await screen.findByText('上下滑动，切换直播间')
  fireEvent.keyDown(hint, { key: 'ArrowDown' })
  await passUntil(() => !hint.isConnected)
}
