import { expect, test } from 'vitest'
import { splitSpeechSentences } from './splitSpeechSentences'

const run = (length: number, end = '') => '之'.repeat(length - end.length) + end

test.each([
  ['nothing but blanks', ' \r\n\u3000\n', []],
  ['sentence marks and lines', '甲。乙！\r\n\u3000丙\n丁', ['甲。', '乙！', '丙', '丁']],
  ['closing quotation marks', '曰：“甲？乙。”丙；', ['曰：“甲？', '乙。”', '丙；']],
  ['no punctuation', run(250), [run(120), run(120), run(10)]],
  ['commas', run(70, '，') + run(70, '、') + run(10), [run(70, '，'), run(70, '、') + run(10)]],
  ['a long run between commas', `甲，${run(130, '，')}乙`, ['甲，', run(120), run(10, '，'), '乙']],
  ['a character of two units at the cut', `${run(119)}𬳶之`, [run(119), '𬳶之']],
])('%s', (_, text, sentences) => {
  expect(splitSpeechSentences(text)).toEqual(sentences)
})
