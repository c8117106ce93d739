import { expect, test } from 'vitest'
import { legalDocApi } from './legalDocApi'
import { parseBoldRuns, parseLegalText } from './legalText'

test.each(['\n', '\r\n'])('a text becomes sections, lists and paragraphs (%j)', (lineEnd) => {
  const lines = [
    '前言',
    '# 一',
    '- 甲',
    '* **乙**',
    '',
    ' - 丙 ',
    '请**务必**读',
    '#### 二',
    '##### 三',
    '-丁',
  ]
  const plain = (text: string) => ({ type: 'p', runs: [{ text }] })
  expect(parseLegalText(lines.join(lineEnd))).toEqual([
    { id: 'sec-0', title: '', level: 2, blocks: [plain('前言')] },
    {
      id: 'sec-1',
      title: '一',
      level: 2,
      blocks: [
        { type: 'ul', items: ['甲', '**乙**'] },
        { type: 'ul', items: ['丙'] },
        { type: 'p', runs: [{ text: '请' }, { text: '务必', bold: true }, { text: '读' }] },
      ],
    },
    { id: 'sec-2', title: '二', level: 2, blocks: [plain('##### 三'), plain('-丁')] },
  ])
})

test.each(['未**闭合', '空****的', '**'])('asterisks that enclose nothing stay: %s', (line) => {
  expect(parseBoldRuns(line)).toEqual([{ text: line }])
})

test.each(['user-agreement', 'privacy-policy', 'community', 'sop_offline', 'child-privacy'])(
  'a visitor gets the whole of %s, with no mark left in it',
  async (type) => {
    const document = await legalDocApi.getDoc(type)
    expect(document?.effectiveDate).toMatch(/^\d{4}-\d\d-\d\d$/)
    expect(document?.sections.length).toBeGreaterThan(3)
    expect(JSON.stringify(document)).not.toMatch(/\*|#/)
  },
)
