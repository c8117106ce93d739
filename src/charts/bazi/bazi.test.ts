import { refuseNext } from '@server/app'
import { practitionerId, readerId, startSession } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { getCoins } from '@server/payments/coins'
import { describe, expect, test, vi } from 'vitest'
import { setSessionTokens } from '@/core/session/session'
import { baziApi } from './baziApi'
import { normalizeBaziChart } from './baziChart'
import { readBaziQuery } from './baziQuery'
import { baziReportDraft, draftBaziReport } from './baziReportDraft'

const input = { name: '', gender: '男', year: 2024, month: 2, day: 10, hour: 10, minute: 30 }

function signInAs(userId: string) {
  const { accessToken, refreshToken } = startSession(userId)
  setSessionTokens(accessToken, refreshToken)
}

test('the server casts a chart, and the app completes it', async () => {
  vi.setSystemTime('2035-06-01')
  const chart = await baziApi.calculate({ ...input, earlyZi: true })
  expect(Object.values(chart.siZhu).map(({ gan, zhi }) => gan + zhi)).toEqual([
    '甲辰',
    '丙寅',
    '甲辰',
    '己巳',
  ])
  expect(chart.siZhu.day).toMatchObject({ shiShen: '日元', naYin: '覆灯火', diShi: '衰', kongWang: '寅卯' })
  expect(Object.entries(chart.wuxingState).join(' ')).toBe('木,旺 火,相 水,休 金,囚 土,死')
  expect(chart.daYun.map(({ active }) => active)).toEqual([true, ...Array(9).fill(false)])
  expect(chart.liuNian.find(({ active }) => active)).toMatchObject({
    year: 2035,
    gan: '乙',
    zhi: '卯',
    age: 12,
  })
  expect(chart.relations.diZhi).toContain('辰辰自刑')
})

test('a record gets an id, and an answer without one is a failure', async () => {
  expect((await baziApi.createRecord(input, true)).id).toBeTruthy()
  refuseNext('POST /paipan/bazi', new Refusal('success', 200, 200))
  await expect(baziApi.createRecord(input)).rejects.toThrow('保存排盘记录失败')
  await expect(baziApi.calculate({ ...input, month: 13 })).rejects.toThrow(/^参数/)
})

describe('a chart with gaps', () => {
  test.each([undefined, null, 'no chart', {}, { siZhu: null, shenSha: {}, qiYun: null }])('%j', (answer) => {
    const chart = normalizeBaziChart(answer)
    expect(chart.siZhu.hour).toMatchObject({ gan: '', cangGan: [] })
    expect(chart).toMatchObject({
      daYun: [],
      liuNian: [],
      realSolarTime: '',
      taiYuan: { gan: '' },
      geJu: null,
    })
    expect(Object.entries(chart.wuxingState).join(' ')).toBe('木,旺 火,相 土,休 金,囚 水,死')
  })

  test('its years, stars and times', () => {
    const chart = normalizeBaziChart({
      wuXingEnergy: { mu: 3, huo: '3', tu: 1, jin: 5 },
      shenSha: [
        { pillar: 'ri', name: '驿马' },
        { pillar: 'ri', name: '' },
        { pillar: 'tai', name: '桃花' },
      ],
      qiYun: { daYun: [{ startYear: 1900, endYear: 1909, liuNian: [{ year: 1900, ganZhi: '' }] }, {}] },
      taiYangShi: { adjustedHour: 9, adjustedMinute: 7 },
    })
    expect(Object.entries(chart.wuxingState).join(' ')).toBe('金,旺 木,相 火,休 土,囚 水,死')
    expect(chart.shenSha).toEqual({ year: [], month: [], day: ['驿马'], hour: [] })
    expect(chart.daYun.map(({ active }) => active)).toEqual([false, false])
    expect(chart.liuNian).toMatchObject([{ year: 1900, gan: '', zhi: '' }])
    expect(chart.realSolarTime).toBe('09时07分')
  })
})

test('the first reading is free, the next costs coins, and none is charged twice', async () => {
  signInAs(readerId)
  const { id } = await baziApi.createRecord(input)
  expect(await baziApi.listAnalyses(id)).toEqual({
    items: [],
    pricing: { firstFree: true, isMember: false, priceCoin: 30 },
  })
  expect(await baziApi.analyzeSchool(id, 'ziping')).toMatchObject({ costCoin: 0, school: 'ziping' })
  expect(await baziApi.analyzeSchool(id, 'xinpai')).toMatchObject({ costCoin: 30 })
  expect(await baziApi.analyzeSchool(id, 'xinpai')).toMatchObject({ costCoin: 0 })
  expect(getCoins(readerId)).toBe(70)
  expect((await baziApi.listAnalyses(id)).items).toHaveLength(2)

  expect(await baziApi.createRecord(input)).toEqual({ id }) // as on another device

  signInAs(practitionerId)
  expect(await baziApi.createRecord(input)).not.toEqual({ id })
  await expect(baziApi.listAnalyses(id)).rejects.toThrow('排盘记录不存在')
})

test('the classics speak of the day stem, the pattern and the month', async () => {
  const search = { dayGan: '甲', dayZhi: '辰', monthZhi: '寅', geju: '建禄格', shenSha: [] }
  const passages = await baziApi.classicsForBazi(search)
  expect(passages.map(({ matchedOn }) => matchedOn)).toEqual([['日主甲'], ['建禄格'], ['寅月']])
})

test('a visitor may ask for a report on a chart that is not saved, for half an hour', () => {
  vi.setSystemTime(0)
  draftBaziReport(readBaziQuery({ gender: '女', minute: 'x', earlyZi: 'true' }))
  expect(baziReportDraft).toEqual({
    expires: 1_800_000,
    value: {
      paipanType: 'BAZI',
      input: {
        ...{ gender: '女', year: 1990, month: 1, day: 1, hour: 12, minute: 0 },
        ...{ useTrueSolarTime: true, useDaylightSaving: false, ziShiMode: 'modern' },
      },
    },
  })
})
