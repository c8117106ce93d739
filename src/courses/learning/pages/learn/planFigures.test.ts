import { expect, test } from 'vitest'
import { toStudyPlan } from '@/courses/catalogue/study'
import { summarizePlan } from './planFigures'

test('a course without lessons is in progress, and a finished one still counts its lessons', () => {
  const courses = [
    { id: 'empty', order: 2 },
    { id: 'finished', totalLessons: 5, completedLessons: 5 },
    { id: 'begun', totalLessons: 3, completedLessons: 2, order: 1 },
  ]
  expect(summarizePlan(toStudyPlan({ courses, streak: 4 }))).toMatchObject({
    figures: [{ value: '4 天' }, { value: '7 节' }, { value: '1 门' }],
    inProgress: [
      { id: 'begun', percent: 67, lessonNumber: 3 },
      { id: 'empty', percent: 0, lessonNumber: 1 },
    ],
    completed: [{ id: 'finished' }],
  })
})
