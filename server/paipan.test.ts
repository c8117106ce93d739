import { expect, onTestFinished, test } from 'vitest'
import { readerId, startSession } from './accounts'
import { app } from './app'
import { engines } from './engines'
import { readMoment } from './engines/parameters'
import { chartRecords } from './paipan'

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

test('a saved chart is kept with its owner', async () => {
  const save = async (tool: string, params: object, token = '') => {
    const headers = token ? { Authorization: `Bearer ${token}` } : undefined
    const request = { method: 'POST', headers, body: JSON.stringify(params) }
    return (await app.request(`/api/v1/paipan/${tool}/save`, request)).json()
  }
  const moment = { year: 2024, month: 2, day: 29, hour: 23, minute: 5 }
  const { accessToken } = startSession(readerId)

  expect(await save('qimen', moment)).toMatchObject({ code: 401 })
  expect(await save('qimen', { ...moment, month: 13 }, accessToken)).toMatchObject({
    message: expect.stringMatching(/^参数/),
  })
  expect(await save('constructor', moment, accessToken)).toMatchObject({ code: 404 })
  expect(chartRecords.records).toEqual([])

  const { data } = await save('yinpan', { ...moment, juLabel: '阴遁7局' }, accessToken)
  expect(data.result).toMatchObject({ dunType: 'yin', juNumber: 7 })
  expect(data.result.gongs).toHaveLength(9)
  expect(chartRecords.records).toMatchObject([
    { id: data.id, userId: readerId, tool: 'yinpan', params: moment },
  ])
})
