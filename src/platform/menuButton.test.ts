import { afterEach, expect, test, vi } from 'vitest'
import { getMenuButtonInset, setMenuButtonQuery } from './menuButton'

afterEach(() => {
  setMenuButtonQuery(undefined)
  vi.unstubAllGlobals()
})

const refuse = () => {
  throw new Error('not supported')
}

test.each([
  ['no button', undefined, 8, 0],
  ['a button', () => ({ left: 281 }), undefined, 102],
  ['a wider gap', () => ({ left: 281.5 }), 16, 110],
  ['a gap below zero', () => ({ left: 281 }), -20, 94],
  ['a button that is not laid out yet', () => ({ left: 0 }), 8, 0],
  ['a button beyond the screen', () => ({ left: 375 }), 8, 0],
  ['a host that fails', refuse, 8, 0],
])('room for the menu button of the host: %s', (_, query, gap, inset) => {
  vi.stubGlobal('innerWidth', 375)
  setMenuButtonQuery(query)
  expect(getMenuButtonInset(gap)).toBe(inset)
})
