import { expect, test } from 'vitest'
import { splitReadableAnswer } from './readableAnswer'

const sentence = '潜龙勿用说的不是不能，而是时候未到。'
const rest = '阳气潜藏，力量还在下面，'.repeat(14)

test.each([
  ['a short answer', sentence.repeat(3), sentence.repeat(3), ''],
  ['a first sentence', sentence + rest, sentence, rest],
  ['marks of headings and bold text', `## **${sentence}**\n${rest}`, sentence, rest],
  ['a first line of some length', `${sentence}${sentence}\n${rest}`, sentence + sentence, rest],
  [
    'a quotation, which stays whole',
    `「子曰：“${sentence}${sentence}”」${rest}`,
    `「子曰：“${sentence}${sentence}”」`,
    rest,
  ],
  ['no place to split', rest, rest, ''],
  ['a rest too short to fold', `${'阳气潜藏，'.repeat(25)}藏。${'尽'.repeat(20)}`, undefined, ''],
])('%s', (_, answer, lead = answer, detail) => {
  expect(splitReadableAnswer(answer)).toEqual({ lead, detail })
})
