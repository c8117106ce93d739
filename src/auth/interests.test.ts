import { expect, test } from 'vitest'
import { findTopics, getInterestGuideState } from './interests'

test.each([
  [{ id: '1', interestCategories: ['书法'] }, 'complete'],
  [{ id: '1', interestGuideCompleted: true, interestCategories: [] }, 'complete'],
  [{ id: '1', interestGuideCompleted: false, interestCategories: [] }, 'pending'],
  [{ id: '1', interestGuideCompleted: false, interestCategories: [' '] }, 'pending'],
  [{ id: '1' }, 'unknown'],
  [{ id: '1', interestGuideCompleted: true, interestCategories: '书法' }, 'unknown'],
  [{ interestGuideCompleted: true }, 'unknown'],
  [null, 'unknown'],
])('the interests guide of %o is %s', (user, state) => {
  expect(getInterestGuideState(user)).toBe(state)
})

test.each([
  [['八字'], ['yixue']],
  [
    ['经典研读', '茶道'],
    ['jingdian', 'yangsheng'],
  ],
  [
    ['茶道', '书法', '节气民俗', '周易'],
    ['yixue', 'shici', 'yangsheng'],
  ],
  [['八', '钓鱼'], []],
  [undefined, []],
])('the interests %o choose the topics %o', (interests, topics) => {
  expect(findTopics(interests)).toEqual(topics)
})
