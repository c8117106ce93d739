/*
 * Follows a hand-made stack under fake timers and records which page loaders `followTopPage`
 * calls, and when. Its watcher reacts only to a change, so the stack starts empty and gets its
 * page afterwards.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { shallowRef } from 'vue'
import { getNetworkType } from '@/platform/network'
import type { PageStack } from '@/platform/pageStack/stack'
import { followTopPage } from './topPage'

vi.mock('@/platform/network')
vi.mock('@/platform/idle')

test('pages are fetched ahead late, one at a time, and only while their tab is on top', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  vi.mocked(getNetworkType).mockReturnValue('wifi')
  const fetched: string[] = []
  const slowly = (path: string) => () => {
    fetched.push(path)
    return new Promise<never>((_, reject) => setTimeout(reject, 1000))
  }
  const paths = ['pkg-mine/a', 'pkg-circle/a', 'pkg-circle/b', 'pkg-circle/c']
  const shown = shallowRef<{ path: string }[]>([])
  followTopPage(
    { pages: shown } as unknown as PageStack,
    Object.fromEntries(paths.map((path) => [path, slowly(path)])),
  )

  shown.value = [{ path: 'pages/circles/index' }]
  await vi.advanceTimersByTimeAsync(1000)
  expect(fetched).toEqual([])
  // The first load starts at 1500 ms and fails at 2500, which lets the second start; that one is
  // still running at 3000.
  await vi.advanceTimersByTimeAsync(2000)
  expect(fetched).toEqual(['pkg-circle/a', 'pkg-circle/b'])
  shown.value = [{ path: 'pkg-circle/a' }]
  // The second load ends at 3500, but another page is on top by then, so `pkg-circle/c` is not
  // fetched.
  await vi.advanceTimersByTimeAsync(10_000)
  expect(fetched).toHaveLength(2)
})
