import { expect, test } from 'vitest'
import { toEarningsTrend, toFunnelSteps, toTrendBars } from './growth'
import { analyseTeam, toTeamMember } from './team'
import { blankTaskForm, checkTaskForm, describeDeadline, type TaskForm, toNewTask } from './teamTask'

const trendOf = (values: number[]) =>
  toEarningsTrend(values.map((earned) => ({ date: '2025-03-07', earned })))
const week = (sum: number) => [sum, 0, 0, 0, 0, 0, 0]

test.each([
  [[1, 2, 3, 4, 5, 6], 0],
  [[...week(100), ...week(150)], 50],
  [[999, ...week(300), ...week(110)], -63.3],
])('the earnings %j have changed by %d per cent', (values, change) => {
  expect(trendOf(values).change).toBe(change)
})

test.each([
  [
    [0, 0],
    [4, 4],
  ],
  [
    [0, 50, 100],
    [8, 50, 100],
  ],
])('the earnings %j stand as bars of %j', (values, heights) => {
  expect(toTrendBars(trendOf(values)).map(({ height }) => height)).toEqual(heights)
})

test.each([
  [200, 1, 0, [100, 10, 0], '注册转化 0.5%，下单转化 0%'],
  [0, 3, 1, [0, 100, 100], '注册转化 —，下单转化 33.3%'],
])('a funnel of %d, %d and %d', (clicks, registrations, buyers, percents, rates) => {
  const steps = toFunnelSteps({ clicks, registrations, buyers })
  expect(steps.map(({ percent }) => percent)).toEqual(percents)
  expect(`${steps[1].rate}，${steps[2].rate}`).toBe(rates)
})

test.each([
  ['ACTIVE', 0, 'active'],
  ['EXPIRED', 300, 'silent'],
])('a station that is %s and has earned %d this month is %s', (status, monthEarning, shown) => {
  expect(toTeamMember({ status, monthEarning }).status).toBe(shown)
})

test('the analysis ranks by the month, and keeps a stub for who has earned nothing', () => {
  const { ranked, ...figures } = analyseTeam(
    [300, 'x', '150'].map((monthEarning) => toTeamMember({ monthEarning })),
  )
  expect(figures).toEqual({ income: 450, average: 150, earning: 2 })
  expect(ranked.map(({ percent }) => percent)).toEqual([100, 50, 4])
})

test.each([
  [10, '剩 1 天', 'warning'],
  [-2, '今日截止', 'warning'],
  [-30, '已截止', 'warning'],
  [73, '剩 4 天', undefined],
])('a deadline in %d hours reads %s', (hours, label, tone) => {
  const deadline = '2026-07-31T15:59:59Z'
  expect(describeDeadline(deadline, Date.parse(deadline) - hours * 3_600_000)).toEqual({ label, tone })
})

const form: TaskForm = { ...blankTaskForm(), title: ' 拉新 ', deadline: '2026-07-31', targetValue: '10' }

test.each<[Partial<TaskForm>, string | undefined]>([
  [{ title: '  ', deadline: '' }, '请填写任务标题'],
  [{ deadline: '', targetValue: '' }, '请选择截止日期'],
  [{ targetValue: '' }, '请填写目标值（正整数）'],
  [{ targetValue: '2.5' }, '请填写目标值（正整数）'],
  [{ targetValue: '2.5', type: 'CUSTOM' }, undefined],
])('the task %j lacks: %s', (change, obstacle) => {
  expect(checkTaskForm({ ...form, ...change })).toBe(obstacle)
})

test('a task runs to the end of its day, and a custom one has no target', () => {
  const deadline = new Date(2026, 6, 31, 23, 59, 59).toISOString()
  expect(toNewTask({ ...form, type: 'CUSTOM' })).toEqual({ title: '拉新', type: 'CUSTOM', deadline })
})
