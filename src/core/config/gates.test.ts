import { expect, test, vi } from 'vitest'
import { postJson } from '@/core/server/requestClient'
import { adoptClientConfig } from './clientConfig'
import { builtinClientConfig, type OperationState } from './clientConfigAnswer'
import { isOperationAllowed, isPathModuleEnabled, isRouteAllowed, isShopCategoryAllowed } from './gates'

function configure(features: Record<string, boolean>, operations: Record<string, OperationState> = {}) {
  adoptClientConfig({ ...builtinClientConfig(), features, operations }, Date.now())
}

test.each([
  ['/pkg-live/watch/index?id=1', false],
  ['/live', false],
  ['/lives/7', false],
  ['live?from=home', false],
  ['/livestock', true],
  ['/pages/index/index', true],
])('without the live module %s is open: %s', (address, isOpen) => {
  configure({ client_live_module: false })
  expect(isPathModuleEnabled(address)).toBe(isOpen)
})

test('a page needs its module and its own flag', () => {
  configure({ live_start: true, client_live_module: false })
  expect(isRouteAllowed('/pkg-live/create/index')).toBe(false)
  configure({ live_start: true, client_live_module: true })
  expect(isRouteAllowed('/pkg-live/create/index?from=me')).toBe(true)
  expect(isRouteAllowed('/pkg-shop/checkout/index?id=1')).toBe(false)
  expect(isRouteAllowed('pkg-shop/checkout/index')).toBe(false)
  expect(isRouteAllowed('/pkg-shop/cart/sku')).toBe(true)
})

test('books are a category of their own', () => {
  configure({})
  const categories = [{ id: 'books' }, { name: '图书' }, { id: 'tea', name: '茶' }]
  expect(categories.map(isShopCategoryAllowed)).toEqual([false, false, true])
  configure({ client_shop_books_category: true })
  expect(categories.map(isShopCategoryAllowed)).toEqual([true, true, true])
})

const endpoints: [path: string, body: object | undefined, operation: string | undefined][] = [
  ['/apple-iap/direct/quote', { businessType: 'SCHOOL_MEMBER' }, 'client_member_purchase'],
  ['/apple-iap/direct/guest/quote', { businessType: 'BOT_PACKAGE' }, 'client_agent_purchase'],
  ['/apple-iap/direct/quote', { businessType: 'GIFT' }, undefined],
  ['/courses/42/purchase', undefined, 'client_course_purchase'],
  ['/circles/join-by-code', {}, 'client_circle_join'],
  ['/circles/7/join/prepare', {}, 'client_circle_join'],
  ['/circles/7/renew', {}, 'client_circle_join'],
  ['/circles/7/posts', {}, undefined],
  ['/bots/7/purchase-uses', {}, 'client_agent_purchase'],
  ['/coin/digital/purchase', { kind: 'BOT_COUNT' }, 'client_agent_purchase'],
  ['/coin/digital/purchase', undefined, 'client_voice_purchase'],
  ['/shop/orders', { type: 'VOICE_MINUTES' }, 'client_voice_purchase'],
  ['/shop/orders', { type: 'BOT_SERVICE' }, 'client_agent_purchase'],
  ['/shop/orders', { type: 'PRODUCT' }, undefined],
  ['/competitions/7/register', {}, 'client_competition_register'],
  ['/institute/members', {}, 'client_institute_join'],
  ['/offline/stations', {}, 'client_offline_enroll'],
  ['/offline/events/7/register', {}, 'client_offline_enroll'],
  ['/offline/stations/7/orders', {}, 'client_offline_enroll'],
  ['/offline/stations/7/reviews', {}, undefined],
]

test.each(endpoints)('POST %s %j is %s', (path, body, operation) => {
  configure({}, operation ? { [operation]: 'MAINTENANCE' } : {})
  expect(isOperationAllowed(path, 'post', body)).toBe(!operation)
  expect(isOperationAllowed(path, 'GET', body)).toBe(true)
  configure({}, operation ? { [operation]: 'OPEN' } : {})
  expect(isOperationAllowed(path, 'POST', body)).toBe(true)
})

test('the emergency stop holds for all new business, and for every quote', () => {
  configure({ client_emergency_close: true })
  const allowed = endpoints.filter(([path, body]) => isOperationAllowed(path, 'POST', body))
  expect(allowed.map(([path]) => path)).toEqual([
    '/circles/7/posts',
    '/shop/orders',
    '/offline/stations/7/reviews',
  ])
})

test('a purchase is not sent while the server has paused it', async () => {
  const fetch = vi.spyOn(globalThis, 'fetch')
  configure({}, { client_course_purchase: 'READ_ONLY' })
  await expect(postJson('/courses/42/purchase')).rejects.toThrow('当前暂停新业务')
  expect(fetch).not.toHaveBeenCalled()
})
