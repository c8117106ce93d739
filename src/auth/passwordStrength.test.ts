import { expect, test } from 'vitest'
import { measurePassword } from './passwordStrength'

test.each([
  ['', 0],
  ['modeng', 1],
  ['Modeng._', 1],
  ['Modeng12', 2],
  ['modeng12345', 2],
  ['Modeng2024!', 3],
])('the password "%s" has the strength %i', (password, level) => {
  expect(measurePassword(password).level).toBe(level)
})
