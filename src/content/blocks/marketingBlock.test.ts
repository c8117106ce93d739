import { marketingPages } from '@server/content/marketing'
import { expect, test } from 'vitest'
import { fetchMarketingPage, isBlockVisible, listBlockItems, type MarketingBlock } from './marketingBlock'

const isOpen = (link: string) => !link.startsWith('/live')
const block = (type: string, config: Record<string, unknown>): MarketingBlock => ({
  id: '1',
  type,
  config,
  sortOrder: 0,
})
const closed = { link: '/live/1', image: 'a.webp' }

test.each([
  ['a notice', block('notice', { link: '/mall' }), true],
  ['a notice about a closed part', block('notice', { link: '/live/1' }), false],
  ['a rail whose "more" is closed', block('rail', { moreLink: '/lives', items: [{ title: '茶' }] }), false],
  ['a grid without an open entry', block('kingkong', { items: [closed] }), false],
  ['a banner of one picture', block('banner', { image: 'a.webp' }), true],
  ['a banner without a picture', block('banner', { title: '冬至' }), false],
  ['a banner with closed slides only', block('banner', { images: [closed], image: 'b.webp' }), false],
  ['a kind that is not known', block('wheel', {}), true],
])('%s is drawn: %s', (_, given, isDrawn) => {
  expect(isBlockVisible(given, isOpen)).toBe(isDrawn)
})

test('slides that lead to a closed part are left out', () => {
  const images = [closed, { image: 'c.webp', link: '/mall' }, '坏']
  expect(listBlockItems(block('banner', { images }), isOpen)).toEqual([images[1]])
})

test('blocks stand in the order of marketing; one without a type is dropped', async () => {
  marketingPages.records = {
    home: [
      { type: ' notice ', title: '三', sortOrder: 3, config: {} },
      { type: '', config: {} },
      { type: 'notice', title: '一', sortOrder: 1, config: null as never },
      { type: 'notice', title: '末', sortOrder: 0, config: {} },
    ],
  }
  const { blocks } = await fetchMarketingPage('home')
  expect(blocks.map(({ title }) => title)).toEqual(['一', '三', '末'])
  expect(blocks[0].config).toEqual({})
})
