import { expect, test } from 'vitest'
import type { InstituteAssessment, InstituteTask, InstituteTaskTemplate } from '@/business/institute/records'
import { describeNextStep, sumUpPeriods } from './progress'

test('only verified tasks count, no more than are asked for, and those without a template for the year', () => {
  const tasks = [
    ...Array(3).fill({ taskType: 'SALON', status: 'VERIFIED' }),
    { taskType: 'LIVE', status: 'COMPLETED' },
    { taskType: 'ARTICLE', status: 'VERIFIED' },
  ] as InstituteTask[]
  const templates = [
    { taskType: 'SALON', periodUnit: 'MONTH', requiredCount: 2 },
    { taskType: 'LIVE', periodUnit: 'QUARTER', requiredCount: 4 },
  ] as InstituteTaskTemplate[]
  expect(sumUpPeriods(tasks, templates).map(({ done, total }) => `${done}/${total}`)).toEqual([
    '2/2',
    '0/4',
    '1/0',
  ])
})

test.each([
  ['HALF_REFUND', 100, /再完成 2 场「平台月度沙龙主讲」/],
  ['KEEP', 37.5, /还差 62.5 分，线下分享指标也需达标/],
  ['AT_RISK', 120, /安排一次分享$/],
  [undefined, 0, /^$/],
])('the way on from %s with %s points', (tier, points, words) => {
  const detail = [
    { type: 'FLAGSHIP', count: 1, required: 1 },
    { type: 'SALON', count: 0, required: 2 },
  ]
  expect(describeNextStep({ tier, points, offline: { met: false, detail } } as InstituteAssessment)).toMatch(
    words,
  )
})
