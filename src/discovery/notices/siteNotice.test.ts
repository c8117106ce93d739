import { expect, test } from 'vitest'
import { readBlocks, summarize } from './siteNotice'

const content = '## 须知\r\n1、核对姓名\n- 设置密码\n```\n示例\n```\n**务必**留意\n3.5 折起'

test('a notice is read as headings, lists and paragraphs, and summed up without its marks', () => {
  expect(readBlocks(content)).toEqual([
    { type: 'subheading', text: '须知' },
    { type: 'ul', items: ['核对姓名', '设置密码'] },
    { type: 'p', runs: [{ text: '示例' }] },
    { type: 'p', runs: [{ text: '务必留意' }] },
    { type: 'p', runs: [{ text: '3.5 折起' }] },
  ])
  expect(summarize(content)).toBe('须知 1、核对姓名 设置密码 务必 留意 3.5 折起')
})
