/*
 * Runs the navigation functions against the stack that `visit` returns and compares the addresses
 * left open, from the bottom page to the top one. Dialogs are mocked, so what the person would be
 * told can be read from `toast`. `showNavigationFailure` is also called on its own, with a `show`
 * passed in, to check which text a failure gets.
 */
import { expect, test, vi } from 'vitest'
import { toast } from '@/platform/dialogs'
import { visit } from '@/testing/visit'
import {
  currentPagePath,
  goBack,
  goBackOrHome,
  navigate,
  openPage,
  redirectPage,
  relaunchPage,
  showNavigationFailure,
} from './navigation'

vi.mock('@/platform/dialogs')

test('pages open on top, tabs in place', async () => {
  const stack = await visit('/pages/index/index')
  const paths = () => stack.pages.value.map((page) => page.address).join(' ')
  const steps: [() => void, string][] = [
    [() => navigate('/courses/42'), '/pages/index/index /pkg-course/detail/index?id=42'],
    [() => navigate('/discover?tab=1'), '/pages/index/index /pages/discover/index?tab=1'],
    [() => openPage('/paipan'), '/pages/index/index /pages/discover/index?tab=1 /pages/paipan/index'],
    [() => redirectPage('/login'), '/pages/index/index /pages/discover/index?tab=1 /pkg-auth/login/index'],
    [() => goBack(2), '/pages/index/index'],
    [() => relaunchPage('/login'), '/pkg-auth/login/index'],
    [() => goBackOrHome(), '/pages/index/index'],
    [() => navigate('/help'), '/pages/index/index /pkg-help/index/index'],
    [() => goBackOrHome(), '/pages/index/index'],
  ]
  // Each step starts from the pages that the one before has left, so their order matters:
  // `goBack(2)` needs the three pages open by then. The functions return before the stack has
  // changed, hence the poll.
  for (const [step, expected] of steps) {
    step()
    await expect.poll(paths).toBe(expected)
  }
  expect(currentPagePath()).toBe('/pages/index/index')
})

// The first pattern that fits wins: the second message also says timeout, yet counts as a missing
// page. The bare word "navigation" fits none and gets the general text.
test.each([
  ['page not found: /nowhere', '页面暂不可用，请返回'],
  ['navigateTo:fail Page "a" IS NOT FOUND, timeout', '页面暂不可用，请返回'],
  ['webview count limit exceed', '打开的页面过多，请先返回'],
  ['the request timed out', '页面打开超时'],
  ['navigation in progress', '页面正在打开，请稍候'],
  ['navigation cancelled', '页面跳转已取消'],
  ['navigation', '页面打开失败'],
])('a failure that says "%s"', (message, text) => {
  const show = vi.fn()
  showNavigationFailure({ message }, show)
  expect(show).toHaveBeenCalledExactlyOnceWith(text)
})

test('a failure without words, and a page that does not exist', async () => {
  const show = vi.fn()
  // A string has no `message`, so 'broken' ends up like a failure without words.
  for (const failure of [undefined, {}, 'broken']) showNavigationFailure(failure, show)
  expect(show.mock.calls).toEqual([['页面打开失败'], ['页面打开失败'], ['页面打开失败']])

  await visit('/pages/index/index')
  navigate('/Login')
  await expect.poll(() => toast).toHaveBeenCalledWith('页面暂不可用，请返回')
})

test('a page without a bar of its own gets one with its title', async () => {
  await visit('/pkg-auth/apple-restored-content/index')
  expect(document.querySelector('h1')?.textContent).toBe('已购内容')
  expect(document.title).toBe('已购内容')
})
