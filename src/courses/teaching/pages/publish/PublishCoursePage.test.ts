import { practitionerId } from '@server/base/accounts'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { readStorage, writeStorage } from '@/platform/storage'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { findFlaw, toCourseInput } from './courseForm'
import { publishCourseDraftKey } from './useCourseDraft'

test.each([
  [{ price: '12.50', validityDays: '0' }, undefined],
  [{ price: '12.555' }, '售价最多保留两位小数'],
  [{ price: '12.' }, '售价最多保留两位小数'],
  [{ price: '-1' }, '售价最多保留两位小数'],
  [{ validityDays: '1.5' }, '有效期须为非负整数'],
])('%o: %s', (form, flaw) => {
  expect(findFlaw(toCourseInput({ form }))).toBe(flaw)
})

test.each([
  ['关闭', true],
  ['恢复', true],
  ['不用了', false],
])('after %s the draft is kept: %s', async (answer, isKept) => {
  signIn(practitionerId)
  writeStorage(
    publishCourseDraftKey,
    JSON.stringify({ form: { title: '穷通宝鉴' }, typeIndex: 9, scope: 'x' }),
  )
  await visit('/pkg-course/publish-course/index')
  await press(answer)
  await fill('售价（元）', '30')
  await screen.findByDisplayValue('30')
  expect(String(readStorage(publishCourseDraftKey)).includes('穷通宝鉴')).toBe(isKept)
})
