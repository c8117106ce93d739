import { expect, test } from 'vitest'
import { parseAssistantLines, restoreMessages } from './assistantMessages'

test.each([
  ['## **收益**', { tag: 'h2', pieces: ['**收益**'] }],
  ['12. 先**回访**', { tag: 'p', marker: '12.', pieces: ['先', '回访', ''] }],
  ['12.5 元', { tag: 'p', pieces: ['12.5 元'] }],
  ['\n \n- **a*b**', { tag: 'p', marker: '•', pieces: ['**a*b**'] }],
  [' > 缩进', { tag: 'p', pieces: [' > 缩进'] }],
])('the line %j', (content, line) => {
  expect(parseAssistantLines(content)).toEqual([line])
})

test('an answer that was cut off finds its question behind the entries that are dropped', () => {
  const messages = [
    { role: 'user', content: '收益如何' },
    null,
    { role: 'system', content: '规则' },
    { role: 'assistant', content: ' ' },
    { role: 'assistant', content: '本月', incomplete: true },
  ]
  expect(restoreMessages({ messages })).toMatchObject([{ isSelf: true }, { failedQuery: '收益如何' }])
})
