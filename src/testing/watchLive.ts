import { fireEvent, screen } from '@testing-library/dom'
import { vi } from 'vitest'
import { visit } from './visit'

export const watchPage = '/pkg-live/watch/index'

/** Lets the fake clock run until this holds. */
export async function passUntil(holds: () => unknown): Promise<void> {
  for (let passed = 0; !(await holds()); passed += 200) {
    if (passed > 60_000) throw new Error(`A minute has passed without ${holds}`)
    await vi.advanceTimersByTimeAsync(200)
  }
}

/** Opens the tea master's live, and resolves when it plays and the viewer's rights are known. */
export async function enterRoom(): Promise<void> {
  await visit(`${watchPage}?id=6009`)
  await screen.findByLabelText('直播画面')
  await screen.findByText(/茶渣别留在壶里过夜/)
}

export async function swipe(): Promise<void> {
  const hint = await screen.findByText('上下滑动，切换直播间')
  fireEvent.keyDown(hint, { key: 'ArrowDown' })
  await passUntil(() => !hint.isConnected)
}
