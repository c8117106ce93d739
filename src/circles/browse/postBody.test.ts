import { expect, test } from 'vitest'
import { parsePostBody } from './postBody'

const plain = (text: string) => ({ kind: 'p', segments: [{ text, bold: false }] })

test.each([
  ['## 标题', { kind: 'h2', text: '标题' }],
  ['### 小标题', plain('### 小标题')],
  ['## ', plain('##')],
  ['\u3000> 引文\u3000', { kind: 'quote', text: '引文' }],
  ['1. 第一步', { kind: 'oli', number: '1', text: '第一步' }],
  ['3. 第三步', { kind: 'oli', number: '3', text: '第三步' }],
  ['12.步骤', plain('12.步骤')],
  ['-----', { kind: 'hr' }],
  ['-- 要点', plain('-- 要点')],
  ['**甲** 和 **乙**', { kind: 'bold', text: '甲** 和 **乙' }],
  ['*', { kind: 'em', text: '' }],
  [
    '前**粗**后',
    {
      kind: 'p',
      segments: [
        { text: '前', bold: false },
        { text: '粗', bold: true },
        { text: '后', bold: false },
      ],
    },
  ],
])('the line %j', (line, block) => {
  expect(parsePostBody(`\n\n${line}\r\n \n`)).toEqual([block])
})
