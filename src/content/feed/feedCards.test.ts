import { fireEvent, screen } from '@testing-library/dom'
import { expect, onTestFinished, test, vi } from 'vitest'
import { h } from 'vue'
import LiveCardMedia from '@/content/live/LiveCardMedia.vue'
import { currentPagePath } from '@/core/navigation/navigation'
import { setSessionTokens } from '@/core/session/session'
import { showPage } from '@/testing/showPage'
import { visit } from '@/testing/visit'

test.each([
  ['/pages/index/index', false],
  ['/pages/discover/index', true],
])('on %s a long press is a tap: %s', async (address, isTap) => {
  await visit(address)
  const [card] = await screen.findAllByRole('link', { name: /^查看/ })
  const finger = [{ clientX: 100, clientY: 300 }]
  fireEvent.touchStart(card, { touches: finger, changedTouches: finger })
  await new Promise((resolve) => setTimeout(resolve, 750))
  expect(fireEvent.touchEnd(card, { changedTouches: finger })).toBe(isTap)
})

test('the menu key, or a mouse, asks for less of a card as a finger does', async () => {
  await visit('/pages/index/index')
  const [card] = await screen.findAllByRole('link', { name: /^查看/ })
  expect(fireEvent.contextMenu(card)).toBe(false)
  await screen.findByRole('dialog')
})

test('a live card that comes into sight sends nobody to sign in', async () => {
  await visit('/gallery')
  class SeesAll {
    constructor(private tell: (entries: object[]) => void) {}
    observe = () => this.tell([{ isIntersecting: true }])
    disconnect() {}
  }
  vi.stubGlobal('IntersectionObserver', SeesAll)
  onTestFinished(() => void vi.unstubAllGlobals())
  setSessionTokens('ended', 'ended')
  const fetch = vi
    .spyOn(globalThis, 'fetch')
    .mockImplementation(async () => Response.json({}, { status: 401 }))
  await showPage(() => () => h(LiveCardMedia, { roomId: '1', status: 'live' }))
  await expect.poll(() => fetch.mock.calls.length).toBeGreaterThan(0)
  await new Promise((resolve) => setTimeout(resolve, 1500)) // the way to the sign-in page would have been gone by now
  expect(currentPagePath()).toBe('/gallery')
})
