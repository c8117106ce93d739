import { expect, test } from 'vitest'
import { caseAspects } from '@/charts/cases/baziCase'
import { caseQualityScore } from '@/charts/cases/caseSubmission'
import { type CaseForm, findObstacle, makeCaseForm, toSubmission } from './caseForm'

const form: CaseForm = { ...makeCaseForm(), title: '某教师', life: { career: '教书' }, consent: true }

const byPillars = (...pillars: string[]): Partial<CaseForm> => ({
  mode: 'pillars',
  pillars: pillars.map(([stem = '', branch = '']) => ({ stem, branch })),
})

test.each<[Partial<CaseForm>, string | undefined]>([
  [{ events: [{ year: 2020, event: ' ' }] }, undefined],
  [byPillars('甲子', '丙', '丙寅', '甲午'), '请选全月柱的天干与地支'],
  [byPillars('甲子', '丙子', '甲丑', '甲午'), '日柱「甲丑」不在六十甲子之中'],
  [{ events: [{ year: '', event: '离异' }] }, '请填写「离异」的年份'],
  [{ life: { career: ' ' } }, '请至少写一项经历或一条大事'],
  [{ consent: false }, '请先确认已获授权'],
])('%j is held back by: %s', (change, obstacle) => {
  expect(findObstacle({ ...form, ...change })).toBe(obstacle)
})

test('the birth is sent only when the pillars come from it', () => {
  expect(toSubmission(form)).toMatchObject({ birthHour: 0, dayPillar: '丙寅', hourPillar: '戊子' })
  expect(toSubmission({ ...form, ...byPillars('甲子', '丙子', '丙寅', '甲午') })).not.toHaveProperty(
    'birthYear',
  )
})

test.each([
  [6, 7, 100],
  [3, 1, 44],
  [2, 1, 24],
  [6, 0, 48],
])('%i aspects and %i events score %i', (aspects, events, score) => {
  const life = Object.fromEntries(caseAspects.slice(0, aspects).map(({ key }) => [key, '有']))
  expect(caseQualityScore({ life, events: Array(events).fill({ year: 2020, event: '有' }) })).toBe(score)
})
