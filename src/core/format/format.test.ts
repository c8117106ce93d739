import { readdirSync, readFileSync } from 'node:fs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import * as all from '.'

const format = { ...all }
const now = new Date(2025, 2, 8, 12, 0)
beforeEach(() => void vi.useFakeTimers({ now }))
afterEach(() => void vi.useRealTimers())

const counts = [0, 999, 9999, 10_000, 12_345, 99_999]
test.each([
  ['formatTenThousands', '0 999 9,999 1万 1.2万 10万'],
  ['formatLikeCount', '0 999 9999 1万 1.2万 10万'],
  ['formatCount', '0 999 9999 1.0万 1.2万 10.0万'],
  ['formatChatCount', '0 999 9,999 1.0万 1.2万 10.0万'],
  ['formatCompactCount', '0 999 10.0k 1.0万 1.2万 10.0万'],
  ['formatStationStat', '0 999 9,999 1.0w 1.2w 10.0w'],
] as const)('%s writes %s', (rule, texts) => {
  expect(counts.map((count) => format[rule](count)).join(' ')).toBe(texts)
})

const amounts = [0, 5, 12.5, 19.999, 1234.5]
test.each([
  ['roundPrice', '0 5 12.5 20 1234.5'],
  ['formatYuan', '0.00 5.00 12.50 20.00 1234.50'],
  ['formatGroupedYuan', '0 5 12.5 20 1,234.5'],
  ['formatLedgerYuan', '0.00 5.00 12.50 20.00 1,234.50'],
  ['formatPrice', '¥0 ¥5 ¥12.5 ¥20 ¥1234.5'],
  ['formatBill', '¥0.00 ¥5.00 ¥12.50 ¥20.00 ¥1234.50'],
  ['formatShortBill', '¥0 ¥5 ¥12.50 ¥20 ¥1234.50'],
  ['formatIncome', '¥0 ¥5 ¥12.5 ¥20 ¥1,234.5'],
  ['formatLedgerSum', '¥0.00 ¥5.00 ¥12.50 ¥20.00 ¥1,234.50'],
] as const)('%s writes %s', (rule, texts) => {
  expect(amounts.map((amount) => format[rule](amount)).join(' ')).toBe(texts)
})

test('nobody else writes the sign before a sum: formatPrice, formatBill and the like do', () => {
  const found = ['src', 'server']
    .flatMap((root) =>
      readdirSync(root, { recursive: true, encoding: 'utf8' }).map((file) => `${root}/${file}`),
    )
    .filter((file) => /(?<!\.test)\.(ts|vue)$/.test(file) && file !== 'src/core/format/money.ts')
    .filter((file) => /[¥￥](\$\{|\{\{)/.test(readFileSync(file, 'utf8')))
  expect(found).toEqual([])
})

const date = new Date(2024, 2, 5, 9, 5)
test.each([
  ['formatDate', '2024-03-05'],
  ['formatDateTime', '2024-03-05 09:05'],
  ['formatDottedDate', '2024.03.05'],
  ['formatSlashDateTime', '2024/3/5 09:05'],
  ['formatMonthDay', '3月5日'],
  ['formatOfflineDateTime', '3月5日 09:05'],
  ['formatLiveStartTime', '3月5日 9:05'],
  ['formatClockTime', '09:05'],
] as const)('%s writes %s', (rule, text) => {
  expect(format[rule](date)).toBe(text)
  expect(format[rule](date.toISOString())).toBe(text)
  expect(['', null, '后天'].map((none) => format[rule](none))).toEqual(['', '', ''])
})

/** 30 seconds, 59 minutes, 11 hours, 13 hours, 6 days, 9 days and 400 days ago. */
const ages = [1 / 2880, 59 / 1440, 11 / 24, 13 / 24, 6, 9, 400]
test.each([
  ['formatAgo', '刚刚, 59分钟前, 11小时前, 13小时前, 6天前, 9天前, 2024-02-02'],
  ['formatVideoTime', '刚刚, 59分钟前, 11小时前, 13小时前, 6天前, 9天前, 2-2'],
  ['formatCircleTime', '刚刚, 59分钟前, 11小时前, 13小时前, 6天前, 2月27日, 2月2日'],
  ['formatRelativeTime', '刚刚, 刚刚, 11小时前, 13小时前, 6天前, 2/27, 2/2'],
  ['formatConsultTime', '刚刚, 刚刚, 11 小时前, 13 小时前, 6 天前, 2/27, 2/2'],
  ['formatChatTime', '刚刚, 59分钟前, 01:00, 昨天 23:00, 03/02 12:00, 02/27 12:00, 02/02 12:00'],
  ['formatListTime', '11:59, 11:01, 01:00, 03-07, 03-02, 02-27, 02-02'],
  ['formatDayTime', '今天 11:59, 今天 11:01, 今天 01:00, 昨天 23:00, 03-02 12:00, 02-27 12:00, 02-02 12:00'],
  ['formatRecentTime', '今天 11:59, 今天 11:01, 今天 01:00, 昨天 23:00, 03月02日, 02月27日, 2024年02月02日'],
] as const)('%s writes %s', (rule, texts) => {
  expect(ages.map((days) => format[rule](now.getTime() - days * 86_400_000)).join(', ')).toBe(texts)
})

const inHours = (hours: number) => now.getTime() + hours * 3_600_000
test.each([
  [format.formatTenThousands('12000'), '1.2万'],
  [format.formatTenThousands('很多'), '很多'],
  [format.formatTenThousands(''), '0'],
  [format.roundPrice('abc'), 0],
  [format.formatFenAsYuan(5000), '50'],
  [format.formatFenAsYuan(1250), '12.50'],
  [format.formatStorePrice(6, 'CNY'), '¥6'],
  [format.formatStorePrice(0.99, 'USD'), 'USD 0.99'],
  [format.formatStorePrice(6), '价格以 Apple 确认页为准'],
  [format.formatCircleTime('昨天'), '昨天'],
  [format.formatCircleTime('昨天', true), ''],
  [format.formatShopDateTime('2025-13-01T08:30:00'), '2025-13-01 08:30'],
  [format.formatApplicationTime(new Date(2026, 6, 1, 8, 30).toISOString()), '2026-07-01 08:30'],
  [
    format.formatOfflineTimeRange(new Date(2025, 2, 5, 9, 30), new Date(2025, 2, 5, 11)),
    '3月5日 09:30 - 11:00',
  ],
  [format.formatOfflineTimeRange(new Date(2025, 2, 5), new Date(2025, 2, 7)), '2025-03-05 至 2025-03-07'],
  [format.formatSeconds(75), '01:15'],
  [format.formatPlayTime(75), '1:15'],
  [format.formatMinutesDuration(125), '2小时5分钟'],
  [format.formatMinutesText(125), '2小时5分'],
  [format.formatMinutesText(45), '45分钟'],
  [format.formatLiveDuration(3600), '1小时0分钟'],
  [format.formatCountdown(86_400_000 * 2 + 3_600_000 * 3 + 60_000 * 20), '2天3时20分'],
])('%# %s', (written, text) => {
  expect(written).toBe(text)
})

test.each([
  ['+14:00', 14],
  ['-12:00', -12],
])('a moment that the server writes in the zone %s is read by the clock on the wall', (zone, hours) => {
  const moment = new Date(2026, 6, 1, 12).getTime() + hours * 3_600_000
  const written = new Date(moment).toISOString().replace('Z', zone)
  expect(format.formatPartnerDate(written)).toBe('2026-07-01')
  expect(format.formatApplicationTime(written)).toBe('2026-07-01 12:00')
})

test('a day without a time is no moment', () => {
  expect(['2026-07-01', '长期有效'].map(format.formatPartnerDate)).toEqual(['2026-07-01', '长期有效'])
})

test('a deadline says how long is left', () => {
  expect([51.3, 0.8, -1].map((hours) => format.formatBountyDeadline(inHours(hours)))).toEqual([
    '剩余2天3小时',
    '剩余0小时',
    '已超时',
  ])
})

test.each([
  ['1,280', 1280],
  ['1，200', 1200],
  ['１２８０．５', 1280.5],
  ['¥50', 50],
  ['￥ 50.00', 50],
  ['50元', 50],
  [' 1 200 ', 1200],
  ['12.5%', 12.5],
  ['.5', 0.5],
  [0, 0],
  ['0', 0],
  ['1,28', undefined],
  ['3万', undefined],
  ['五十', undefined],
  ['50-60', undefined],
  ['-5', undefined],
  ['.', undefined],
  [' ', undefined],
  [null, undefined],
  [Number.NaN, undefined],
])('a figure typed as %j is %j', (typed, amount) => {
  expect(format.readMoney(typed)).toBe(amount)
})

test('a count is whole and no less than it may be', () => {
  expect(['1,200件', '7.5', '0'].map((typed) => format.readCount(typed, 1))).toEqual([
    1200,
    undefined,
    undefined,
  ])
})
