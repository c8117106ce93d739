import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { visit } from '@/testing/visit'

test.each([
  ['category=诗词歌赋&sort=price-asc', '诗词歌赋', '唐诗里的长安'],
  ['category=没有这一类&sort=popular', '全部课程', '《论语》一百则'],
])('opened with %s, it shows %s and begins with %s', async (query, topic, first) => {
  await visit(`/pkg-course/catalog/index?${query}`)
  await screen.findByRole('tab', { name: topic, selected: true })
  const [card] = await screen.findAllByRole('link', { name: /^查看课程/ })
  expect(card.textContent).toContain(first)
})
