import { expect, test } from 'vitest'
import { findRecommendedPage } from './recommendation'

test.each([
  ['course', { id: 7, href: '/courses/42' }, '/courses/42'],
  ['course', { id: 7 }, '/courses/7'],
  ['course', {}, '/courses-list'],
  ['agent', {}, '/agents'],
  ['circle', {}, '/pages/circles/index'],
  ['product', {}, '/mall'],
  ['article', {}, '/search'],
  ['tool', { id: 7 }, '/search'],
  ['poem', { id: 7 }, '/search'],
])('a recommended %s with %j leads to %s', (type, data, page) => {
  expect(findRecommendedPage({ type, data })).toBe(page)
})
