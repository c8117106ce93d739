import { finishTask, tasks } from '@server/base/later'
import { memberId, readerId } from '@server/base/people'
import { getCoins } from '@server/payments/coins'
import { callAs } from '@server/testing/callAs'
import { expect, test } from 'vitest'
import { joinPillars } from '@/charts/cases/baziCase'

const submission = {
  ...{ yearPillar: '己巳', monthPillar: '丙子', dayPillar: '丙寅', hourPillar: '甲午' },
  ...{ birthYear: 1990, birthMonth: 1, birthDay: 1, birthHour: 12 },
  title: '某会计',
  life: { career: '记账', wealth: '小康', health: '无恙' },
  events: [{ year: 2015, event: '结婚' }],
  consent: true,
}

test.each([
  ['501', '丙子 辛丑 癸亥 乙卯'],
  ['502', '壬辰 辛亥 癸亥 癸亥'],
  ['503', '辛未 己亥 丙辰 己亥'],
  ['504', '甲午 甲戌 丁酉 癸卯'],
  ['505', '辛卯 庚子 丁丑 丁未'],
])('case %s has the pillars that are handed down, and keeps its answer to itself', async (id, pillars) => {
  const { data } = await callAs(undefined, `GET /bazi-cases/${id}`)
  expect(joinPillars(data)).toBe(pillars)
  expect(JSON.stringify(data)).not.toMatch(/life|events|commentary|userId/)
})

test('revealing locks the guess, of this person alone', async () => {
  await callAs(readerId, 'POST /bazi-cases/508/guess', { guess: { career: '手艺人' } })
  const { data } = await callAs(readerId, 'POST /bazi-cases/508/reveal')
  expect(data.myGuess).toEqual({ career: '手艺人' })
  expect(data.events[0]).toMatchObject({ year: 2011, ganzhi: '辛卯' })
  expect((await callAs(readerId, 'POST /bazi-cases/508/guess', { guess: {} })).message).toMatch('不能再改')
  const other = await callAs(memberId, 'GET /bazi-cases/508/mine')
  expect(other.data).toEqual({ guess: {}, revealed: false, selfScore: null })
})

test('a submission sent twice is reviewed once, is public only then, and is rewarded once', async () => {
  const coins = getCoins(memberId)
  await callAs(memberId, 'POST /bazi-cases', submission)
  const { id, quality } = (await callAs(memberId, 'POST /bazi-cases', submission)).data
  expect(quality).toBe(44)
  expect((await callAs(readerId, `GET /bazi-cases/${id}`)).code).toBe(404)
  finishTask(tasks.records.get(`case-${id}`)!)
  expect((await callAs(readerId, `GET /bazi-cases/${id}`)).data.title).toBe('某会计')
  expect((await callAs(memberId, 'POST /bazi-cases', submission)).message).toMatch('已经收录')
  expect((await callAs(memberId, 'GET /bazi-cases/mine')).data).toMatchObject({
    approved: 1,
    items: [{ id }],
  })
  expect(getCoins(memberId)).toBe(coins + 5)
})

test.each([
  [{ consent: false }, '同意'],
  [{ hourPillar: '甲' }, '六十甲子'],
  [{ birthHour: 8 }, '不符'],
  [{ events: [{ year: 1980, event: '结婚' }] }, '出生之后'],
  [{ title: '某会计 13812345678' }, '手机号'],
])('a submission with %j is refused', async (change, reason) => {
  expect((await callAs(memberId, 'POST /bazi-cases', { ...submission, ...change })).message).toMatch(reason)
})
