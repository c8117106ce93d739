import { waitFor } from '@testing-library/dom'
import { expect, onTestFinished, test, vi } from 'vitest'
import { currentPagePath, getOpenPages } from '@/core/navigation/navigation'
import { entryPage } from '@/core/navigation/pageRegistry'
import { appHidden, appShown } from '@/platform/appVisibility'
import { press } from '@/testing/fill'
import { visit } from '@/testing/visit'

test.each([
  ['after three seconds', () => vi.advanceTimersByTime(3000)],
  [
    'after a while in another app',
    () => {
      appHidden.emit()
      appShown.emit()
      vi.advanceTimersByTime(3000)
    },
  ],
  ['when it is skipped', () => press('跳过 3s')],
])('the home page takes the place of the splash %s', async (_, pass) => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  await visit('/splash')
  await pass()
  vi.useRealTimers()
  await waitFor(() => expect(currentPagePath()).toBe(entryPage))
  expect(getOpenPages()).toHaveLength(1)
})
