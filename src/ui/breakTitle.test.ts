import { expect, test } from 'vitest'
import { breakTitle } from './breakTitle'

test.for([
  ['松烟手工墨 · 黄山古松', 'keep-all'],
  ['周易本义（影印宋咸淳本）', 'keep-all'],
  ['《千里江山图》长卷 · 复制', 'keep-all'],
  ['一直不明白“无咎”算好还是不好', 'keep-all'],
  // A phrase with its comma is longer than the line.
  ['小楷写到第三行就开叉，是笔不好吗？', 'normal'],
  // Each phrase fits, but three lines would be needed.
  ['冬至：黑夜最长的一天，为什么说“一阳生”', 'normal'],
  ['从零开始学写毛笔字的二十一天', 'normal'],
] as const)('%s: %s', ([title, expected]) => {
  expect(breakTitle(title, 10)).toBe(expected)
})
