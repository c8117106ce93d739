import { expect, test } from 'vitest'
import { withTabLock } from './tabLock'

test('tasks of one name take turns, also after one has failed, and hold up no other name', async () => {
  const steps: string[] = []
  let fail = (_: Error) => {}
  const first = withTabLock('order', () => new Promise((_, reject) => (fail = reject)))
  const second = withTabLock('order', async () => steps.push('second'))
  await withTabLock('session', async () => steps.push('other'))
  expect(steps).toEqual(['other'])

  fail(new Error('refused'))
  await expect(first).rejects.toThrow('refused')
  await second
  expect(steps).toEqual(['other', 'second'])
})
