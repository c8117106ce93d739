import { readerId } from '@server/base/people'
import { getCoins } from '@server/payments/coins'
import { callAs } from '@server/testing/callAs'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { holdRoad } from '@/testing/cutRoad'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { outlineReading } from './readingOutline'
import { toSavedBirth } from './savedBirths'

const tap = async (name: string | RegExp, role = 'button') =>
  (await screen.findByRole(role, { name })).click()

async function pickChart() {
  signIn()
  await callAs(readerId, 'POST /paipan/bazi', { gender: '男', year: 1990, month: 3, day: 7, hour: 8 })
  await visit('/paipan/ai')
  await tap(/1990-03-07 · 男/, 'radio')
}

test('a saved chart is read, and a second school is paid for only after its price was shown', async () => {
  await pickChart()
  const coins = getCoins(readerId)
  for (const [school, words] of [
    [/通用分析/, /^日主与性情：/],
    [/盲派/, /^先看象/],
  ]) {
    await tap(school, 'radio')
    await tap('开始解盘')
    await screen.findAllByText(words)
  }
  await tap(/新派应用/, 'radio')
  await tap('开始解盘')
  await screen.findByText(/将消耗 30 国学币/)
  await tap('再想想')
  await screen.findByRole('button', { name: '开始解盘' })
  expect(getCoins(readerId)).toBe(coins)
})

test('a reading that comes after another choice is not shown under its name', async () => {
  await pickChart()
  const held = holdRoad('POST /paipan/bazi/analyze')
  await tap('开始解盘')
  const letGo = await held
  await tap(/盲派/, 'radio')
  letGo()
  await screen.findByRole('button', { name: '开始解盘' })
  expect(screen.queryByText('先看结论')).toBeNull()
})

test.each([
  [{ name: '林砚', year: 1990, month: 3, day: 7, gender: '男' }, '林砚', '1990-03-07 · 男'],
  [{ birthYear: 1990, birthMonth: 3 }, '', ''],
  [{ clientName: '林砚', clientBirth: '1990-3-7 8:05|北京' }, '林砚', '1990-03-07'],
])('the record %j is listed', (record, name, line) => {
  expect(toSavedBirth(record)).toMatchObject({ name, line })
})

test.each([
  [
    { content: 7, result: ' 一\n\n二\n三\n四\n五' },
    { lead: '一', points: ['二', '三', '四'], text: '五' },
  ],
  [{ text: '长'.repeat(80) }, { lead: `${'长'.repeat(76)}…`, points: [], text: '长'.repeat(80) }],
  [null, { lead: '解读已完成，可以继续查看盘面依据。', text: '（本次未返回解读内容）' }],
])('the answer %j is outlined', (answer, outline) => {
  expect(outlineReading(answer)).toMatchObject(outline)
})
