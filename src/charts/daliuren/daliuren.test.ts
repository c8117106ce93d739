import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { cutRoad, holdRoad } from '@/testing/cutRoad'
import { press } from '@/testing/fill'
import { visit } from '@/testing/visit'
import {
  buildDaliurenPath,
  daliurenHistory,
  readDaliurenQuery,
  toDaliurenReportRequest,
} from './daliurenCast'

const moment = { year: 2027, month: 1, day: 1, hour: 1, minute: 30 }
const read = (payload: object) => readDaliurenQuery({ payload: JSON.stringify(payload) })

test.each([[{ ...moment, day: 0 }], [{ ...moment, minute: undefined }], [{ ...moment, hour: '子时' }]])(
  '%j is not enough for a chart',
  (payload) => {
    expect(() => read(payload)).toThrow('起课参数不完整')
  },
)

test('midnight is a moment, and unknown options become the usual ones in the order of a record', () => {
  expect(JSON.stringify(read({ gender: 'x', shehaiType: 1, ...moment, hour: 0, minute: 0 }))).toBe(
    '{"matter":"","year":2027,"month":1,"day":1,"hour":0,"minute":0,"birthYear":0,"gender":"男","jiangMethod":"zhongqi","guirenMethod":"standard","guishenType":"auto","shehaiType":"mengzhongji"}',
  )
})

test('the report on an earlier hour rolls over day and year', () => {
  const request = toDaliurenReportRequest(read(moment), -3)
  expect(request).toMatchObject({ year: 2026, month: 12, day: 31, hour: 19, birthYear: undefined })
})

test('a failed step does not count, quick ones add up, and none enters the history', async () => {
  await visit(buildDaliurenPath(moment))
  await screen.findByText(/01时30分/)
  cutRoad('POST /paipan/engine/daliuren', 'there')
  await press('下一时')
  await screen.findByText('起课服务暂时不可用，请稍后重试')

  const held = holdRoad('POST /paipan/engine/daliuren')
  await press('下一时')
  const release = await held
  await press('下一时')
  await screen.findByText(/05时30分/)
  release()
  expect(daliurenHistory.load()).toMatchObject([{ params: moment, summary: '庚辰日 丑将丑时' }])
})
