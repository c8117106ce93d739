import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { expect, test } from 'vitest'
import { touchpointApi } from './touchpoint'

test('a place gets what goes with it, or no card', async () => {
  const course = await touchpointApi.get('classic_course', { bookId: '4002', bookTitle: '论语' })
  expect(course.card).toMatchObject({ title: '《论语》一百则', link: '/course/1002' })
  expect((await touchpointApi.get('jieqi_gift', { term: '冬至' })).card?.reason).toContain('冬至')

  expect(await touchpointApi.get('classic_course', { bookTitle: '没有课的书' })).toEqual({ show: false })
  refuseNext('GET /recommend/touchpoint', new Refusal('服务繁忙'))
  expect(await touchpointApi.get('levelup_course')).toEqual({ show: false })
})
