import { expect, test } from 'vitest'
import { adoptClientConfig } from './clientConfig'
import { builtinClientConfig } from './clientConfigAnswer'
import {
  isContentVisible,
  isLinkVisible,
  listVisibleBusinessEntries,
  listVisibleCoreEntries,
  listVisibleTabs,
} from './presentation'
import { defaultPresentation, type PresentationConfig } from './presentationConfig'

function present(changes: Partial<PresentationConfig>, hasLive = true) {
  const config = builtinClientConfig()
  const presentation = { ...defaultPresentation, ...changes }
  const features = { client_live_module: hasLive }
  adoptClientConfig({ ...config, features, ui: { ...config.ui, presentation } }, Date.now())
}
const hide = (...ids: PresentationConfig['entries'][number]['id'][]) =>
  present({ entries: ids.map((id, order) => ({ id, visible: false, order })) })
const labels = (entries: { label: string }[]) => entries.map(({ label }) => label).join(' ')

test('the home entries take the names, order and gaps that the server gives them', () => {
  present({}, false)
  expect(labels(listVisibleCoreEntries())).toBe('课程 商城 古籍馆 听书 排盘 文章 智能体广场 圈子广场 视频')
  present({
    entries: [
      { id: 'video', visible: true, order: 0, label: '短片' },
      { id: 'course', visible: true, order: 5 },
      { id: 'mall', visible: false, order: 0 },
    ],
  })
  expect(labels(listVisibleCoreEntries())).toBe('短片 古籍馆 听书 排盘 课程 文章 智能体广场 圈子广场 直播')
  hide('station', 'operator', 'institute', 'offline', 'competition')
  expect(listVisibleBusinessEntries()).toEqual([])
})

test('home and profile stay, the tabs between them may change', () => {
  present({
    navigation: [
      { id: 'discover', visible: false, order: 0 },
      { id: 'circle', visible: true, order: 9, label: '书院' },
    ],
  })
  expect(labels(listVisibleTabs())).toBe('首页 工具 书院 我的')
  hide('circles')
  expect(labels(listVisibleTabs())).toBe('首页 工具 发现 我的')
})

test('content of a hidden module is hidden', () => {
  hide('mall', 'live')
  const types = ['PRODUCT', 'shop', 'LIVE_ROOM', 'course', 'unheard-of', undefined]
  expect(types.map(isContentVisible)).toEqual([false, false, false, true, true, true])
})

test.each([
  ['/pkg-agent/agent/yunzhu-voice?scene=plaza', 'voice_qa'],
  ['/competition/7', 'competition'],
  ['/institute', 'institute'],
  ['/offline/stations', 'offline'],
  ['/join/station', 'station'],
  ['/join/operator?from=me', 'operator'],
  ['/live/7', 'live'],
  ['/pkg-classics/audiobooks/player', 'audiobook'],
  ['/classics/7', 'classics'],
  ['/courses-list', 'course'],
  ['/mall/product/7', 'mall'],
  ['/videos', 'video'],
  ['/agents', 'agent'],
  ['/pages/paipan/index', 'paipan'],
  ['/pkg-circle/articles/detail?id=7', 'article'],
  ['/pkg-circle/circles/editor?circleId=1&type=course', 'course'],
  ['/pkg-circle/circles/editor', 'circles'],
  ['/circles/7', 'circles'],
] as const)('%s goes with %s', (link, module) => {
  hide()
  expect(isLinkVisible(link)).toBe(true)
  hide(module)
  expect(isLinkVisible(link)).toBe(false)
})

test('what belongs to the person is never hidden', () => {
  hide('mall', 'classics', 'course', 'circles', 'agent', 'voice_qa')
  const links = [
    '/orders/7',
    '/shop/after-sale/7',
    '/pkg-shop/orders',
    '/pkg-classics/bookshelf/index',
    '/courses/my-learning',
    '/pkg-circle/circles/me',
    '/pkg-agent/agent/yunzhu-voice-history',
    '/customer-service',
    'https://example.com/mall',
    '//example.com/mall',
  ]
  expect(links.filter((link) => !isLinkVisible(link))).toEqual([])
})
