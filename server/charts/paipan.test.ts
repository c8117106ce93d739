import { app } from '@server/app'
import { readerId } from '@server/base/accounts'
import { callAs } from '@server/testing/callAs'
import { expect, onTestFinished, test } from 'vitest'
import { engines } from './engines'
import { readMoment } from './engines/parameters'

const cast = async (tool: string, body: string) => {
  const response = await app.request(`/api/v1/paipan/engine/${tool}`, { method: 'POST', body })
  return response.json()
}

test('a tool answers its chart, and bad parameters are refused by a message that says so', async () => {
  engines.echo = (body) => readMoment(body)
  onTestFinished(() => void delete engines.echo)

  const moment = { year: 2024, month: 2, day: 29, hour: 23 }
  expect(await cast('echo', JSON.stringify(moment))).toMatchObject({
    code: 200,
    data: { ...moment, minute: 0 },
  })
  for (const body of [
    JSON.stringify({ ...moment, year: 2023 }),
    JSON.stringify({ ...moment, year: 1899 }),
    JSON.stringify({ ...moment, hour: 7.5 }),
    '{}',
    '[]',
    'no JSON',
  ])
    expect(await cast('echo', body)).toMatchObject({ code: 400, message: expect.stringMatching(/^参数/) })
  expect(await cast('constructor', '{}')).toMatchObject({ code: 404 })
})

test('a chart is kept for its report under an id of its own', async () => {
  const save = async (tool: string, record: object) => {
    const body = JSON.stringify({ year: 2026, month: 7, day: 10, hour: 9, ...record })
    return (await app.request(`/api/v1/paipan/${tool}/save`, { method: 'POST', body })).json()
  }
  const saved = [
    await save('meihua', { mode: 'number2', numbers: '123', plusHour: false, moving: '' }),
    await save('liuyao', { method: 'coin', coins: '7,7,7,7,7,9' }),
    await save('xiaoliuren', { school: 'daojia', numbers: [3, 8] }),
  ]
  expect(new Set(saved.map(({ data }) => data.id)).size).toBe(3)
  const { data } = await save('yinpan', { matter: '', trueSolar: false, juLabel: '阴遁7局' })
  expect(data).toMatchObject({ id: expect.any(String), result: { dunType: 'yin', juNumber: 7 } })
  expect(data.result.gongs).toHaveLength(9)
  expect(await save('liuyao', { method: 'coin' })).toMatchObject({ message: expect.stringMatching(/^参数/) })
  expect(await save('zhuge', {})).toMatchObject({ code: 404 })
})

test('a saved ziwei chart is the one on the screen, to the letter', async () => {
  const birth = { name: '林砚', gender: '女', y: 1990, m: 1, d: 1, hour: 23, minute: 10, nowYear: 2026 }
  const body = JSON.stringify({ ...birth, useTrueSolar: true, lng: 87.62 })
  const saved = await app.request('/api/v1/paipan/ziwei/consumer-save', { method: 'POST', body })
  const { id, chart } = (await saved.json()).data
  expect(id).toEqual(expect.any(String))
  const shown = (await cast('ziwei', body)).data
  expect(JSON.stringify(chart)).toBe(JSON.stringify(shown.chart))
  expect(shown.adjusted).toEqual({ hour: 20, minute: 56 })
})

test('a saved house comes back with the stars that the device computes', async () => {
  const save = async (tool: string, record: object) => {
    const body = JSON.stringify(record)
    return (await app.request(`/api/v1/paipan/${tool}/save`, { method: 'POST', body })).json()
  }
  const house = { name: '', shan: '子', xiang: '午', year: 2020, period: 8, tiGua: false }
  const { result } = (await save('xuankong', house)).data
  expect(result).toMatchObject({ basicInfo: { yuanYun: 8 } })
  expect(result.gongs).toHaveLength(9)
  expect(result.gongs[8]).toEqual({ palace: 9, yunStar: 3, shanStar: 8, xiangStar: 8 })

  const person = { name: '', birthYear: 1990, birthMonth: 6, birthDay: 1, gender: '女', zuoShan: '坎' }
  expect((await save('bazhai', person)).data.result).toMatchObject({
    zhaiGua: { guaName: '坎' },
    mingGua: { guaName: '艮' },
    baFang: expect.arrayContaining([{ direction: '巽', star: '生气' }]),
    mingBaFang: expect.arrayContaining([{ direction: '坤', star: '生气' }]),
  })
  for (const refused of [
    save('xuankong', { ...house, xiang: '丁' }),
    save('bazhai', { ...person, birthDay: 31 }),
  ])
    expect(await refused).toMatchObject({ message: expect.stringMatching(/^参数/) })
})

test('the same birth, cast anew without an account, gives no second reading for nothing', async () => {
  const birth = { name: '甲', gender: '男', year: 1990, month: 5, day: 17, hour: 9, minute: 30 }
  const read = async (name: string, school: string) => {
    const { data } = await callAs(undefined, 'POST /paipan/bazi', { ...birth, name })
    return (await callAs(readerId, 'POST /paipan/bazi/analyze', { recordId: data.id, school })).data.costCoin
  }
  expect([await read('甲', 'ziping'), await read('乙', 'mangpai'), await read('丙', 'mangpai')]).toEqual([
    0, 30, 0,
  ])
})

test('the master who speaks plainly says what the gods of a chart mean', async () => {
  // 己巳 丙子 丙寅 甲午: 比肩 over 正官 in the month.
  const { data } = await callAs(readerId, 'POST /paipan/bazi/analyze', { recordId: '1', school: 'xinpai' })
  expect(data.analysisContent).toMatch(/认定的事自己扛.+公职、法务与管理/)
  expect(data.analysisContent).toMatch(/这十年的主题是.{2,4}与/)
})
