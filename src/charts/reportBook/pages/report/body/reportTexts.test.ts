import { expect, test } from 'vitest'
import { measureElements } from '@/charts/reportBook/pages/report/boards/baziFigures'
import { describeVoiceTerms, parseDebateSection, splitByGlossary } from './reportTexts'

test('a debate has an intro, topics, and views with or without a name', () => {
  const text =
    '两家看法不同。\n【取用】\n▸ 结论：先水\n  为什么这么定：火旺\n· 各家都认的部分：要收束\n - 盲派：看冲：不看旺\n- ：无名\n【应期】'
  expect(parseDebateSection(text)).toEqual({
    intro: '两家看法不同。',
    topics: [
      {
        ...{ topic: '取用', verdict: '先水', reason: '火旺', agreed: '要收束' },
        others: [
          { who: '盲派', text: '看冲：不看旺' },
          { who: '', text: '：无名' },
        ],
      },
      { topic: '应期', verdict: '', reason: '', agreed: '', others: [] },
    ],
  })
  expect(parseDebateSection('')).toEqual({ intro: '', topics: [] })
})

test.each([
  ['', ['官'], ''],
  ['正官格见官', ['正官', '正官格', '官', ''], '[正官格]见[官]'],
  ['官'.repeat(402), ['官'], `${'[官]'.repeat(400)}官官`],
])('terms are marked, and no character is lost (%#)', (text, terms, marked) => {
  const segments = splitByGlossary(
    text,
    terms.map((term) => ({ term, group: '', brief: '' })),
  )
  expect(segments.map(({ text, entry }) => (entry ? `[${text}]` : text)).join('')).toBe(marked)
})

test.each([
  [true, 5, '每份新报告另送 3 分钟'],
  [true, 6, '每份报告附赠 3 分钟，单次通话最长 30 分钟'],
  [false, 0, '单次可体验 2 分钟'],
])('voice time that is counted (%s) with %i minutes left', (charging, availableMinutes, words) => {
  const seconds = { includedSecondsPerReport: 150, sessionMaxSeconds: 1800, freeSessionMaxSeconds: 120 }
  expect(describeVoiceTerms({ charging, availableMinutes, ...seconds })).toContain(words)
})

test.each([
  [
    [2, 5, 0],
    [0.4, 1, 0],
  ],
  [
    [0.4, 0.4],
    [0.4, 0.4],
  ],
  [[], [1, 0.25, 0, 0, 0]],
])('the weights %j fill their bars, and without any the count does', (values, shares) => {
  const wuXingEnergy = values.map((value) => ({ name: '木', value }))
  expect(
    measureElements({ wuXingEnergy }, { wuXingCount: { 木: 6, 火: 1 } })?.bars.map(({ share }) => share),
  ).toEqual(shares)
})
