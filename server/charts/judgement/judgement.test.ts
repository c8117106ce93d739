import type { Parameters } from '@server/charts/engines/parameters'
import { analysts } from '@server/charts/qimenReading/analysts'
import { readChart } from '@server/charts/reports/writers'
import { savedTools } from '@server/charts/savedTools'
import { expect, test } from 'vitest'
import { hexagramOracles } from '@/charts/coinOracle/hexagramOracles'
import { isFavourableLevel, tiyongVerdicts, topicVerdicts } from '@/charts/hexagrams/tiyong'
import type { JinkoujueChart } from '@/charts/jinkoujue/jinkoujueChart'
import type { LiuyaoChart } from '@/charts/liuyao/liuyaoChart'
import type { MeihuaChart } from '@/charts/meihua/meihuaChart'
import { xiaoliurenCombinationTexts } from '@/charts/xiaoliuren/palaceTexts'
import type { Outlook } from './subjects'

/** What people ask, and the line of a six-line chart that answers it. */
const questions = [
  ['合伙开店能成吗', '妻财'],
  ['这次考试能过吗', '父母'],
  ['要不要跳槽', '官鬼'],
  ['他会回心转意吗', '应爻'],
  ['钥匙丢在哪里了', '妻财'],
  ['官司打不打得赢', '应爻'],
  ['远客何日可到', '应爻'],
  ['书院迁址，可否', '父母'],
  ['国庆出行顺利吗', '应爻'],
  ['这件事该怎么办', '应爻'],
]

/** How a verdict is worded, for whatever was asked. */
const outcomes: Record<Outlook, RegExp> = {
  good: /可以进取|可望寻回|归期不远|理据较足/,
  mixed: /成败参半|得失参半|途中略有耽搁|两边相持/,
  hard: /眼下宜守|一时难寻|一时难到|宜早谋和解/,
}
const urging = /可以进取|宜进取|进取有成|宜主动|大胆|放手去做|趁势/
const restraining = /眼下宜守|宜守|静守|守待|不宜进|不宜强求|不宜大动|不急着/
const promises = /有意外之财|得厚利|(?<!未)必(成|得|胜)|胜诉|[可自痊得]愈|康复|复元|回春|大收获|十拿九稳/

const findOutlooks = (text: string) =>
  (Object.keys(outcomes) as Outlook[]).filter((outlook) => outcomes[outlook].test(text))

/** The record that each tool keeps, and what is said of its chart without a report. */
const tools: Record<
  string,
  { record: (n: number) => Parameters; read?: (chart: never, n: number) => string }
> = {
  qimen: {
    record: (n) => ({ startMethod: 'chaibu', panMethod: n % 2 ? 'zhuan' : 'fei' }),
    read: (chart, n) => analysts['qimen-yang'](chart, questions[n % questions.length][0]),
  },
  liuyao: {
    record: (n) => ({
      method: 'coin',
      coins: Array.from({ length: 6 }, (_, i) => 6 + ((n * 7 + i * n + i) % 4)).join(),
    }),
    read: ({ jieGua }: LiuyaoChart, n) =>
      jieGua.sections.find(({ label }) => label.startsWith(questions[n % questions.length][1]))!.text,
  },
  jinkoujue: {
    record: (n) => ({ difenMethod: 'number', difenNumber: n + 1 }),
    read: ({ summary, keTi }: JinkoujueChart) => [...summary, ...keTi.map(({ desc }) => desc)].join('\n'),
  },
  meihua: {
    record: () => ({ mode: 'time' }),
    read: ({ tiyong }: MeihuaChart) =>
      isFavourableLevel(tiyongVerdicts[tiyong.relation].level) ? '可以进取' : '眼下宜守',
  },
  yinpan: { record: () => ({}) },
  daliuren: { record: () => ({}) },
  xiaoliuren: { record: () => ({}) },
}

test.each(Object.keys(tools))(
  'of 300 questions to %s none gets two verdicts, a line against itself or a promise',
  (tool) => {
    const { record, read } = tools[tool]
    for (let n = 0; n < 300; n++) {
      const [matter] = questions[n % questions.length]
      const moment = {
        year: 2026,
        month: 1 + (n % 12),
        day: 1 + ((n * 5) % 28),
        hour: (n * 7) % 24,
        minute: 6,
      }
      const body = { ...moment, ...record(n), matter }
      const chart = savedTools[tool].cast(body)
      const { summary, debate, chapters } = readChart({ tool, body, chart }, 'general')
      const said = [JSON.stringify([summary, debate, chapters]), read?.(chart as never, n)].join('\n')
      const context = `${JSON.stringify(body)}\n${said}`
      const outlooks = findOutlooks(said)
      expect(outlooks, context).toHaveLength(1)
      if (outlooks[0] !== 'good') expect(said, context).not.toMatch(urging)
      if (outlooks[0] !== 'hard') expect(said, context).not.toMatch(restraining)
      expect(said, context).not.toMatch(promises)
    }
  },
)

test('no table of sayings promises profit, a won case or healing', () => {
  const oracles = Object.values(hexagramOracles).map(({ poem, ...said }) => said)
  const tables = [oracles, tiyongVerdicts, topicVerdicts, xiaoliurenCombinationTexts]
  expect(JSON.stringify(tables).match(new RegExp(`.{12}(${promises.source}).{6}`, 'g'))).toBeNull()
})
