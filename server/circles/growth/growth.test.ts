import { readerId } from '@server/base/accounts'
import { callAs } from '@server/testing/callAs'
import { expect, test, vi } from 'vitest'

const ask = async (call: string) => (await callAs(readerId, call.replace(' ', ' /circles/105/'))).data
const passDays = (days: number) => vi.setSystemTime(Date.now() + days * 86_400_000)

test('the seventh day of a run brings its bonus, and a badge that outlasts the run', async () => {
  const gains = []
  for (let day = 1; day <= 7; day++) {
    passDays(1)
    gains.push((await ask('POST checkin')).expGained)
  }
  expect(gains).toEqual([10, 10, 10, 10, 10, 10, 30])
  expect((await ask('GET growth')).me).toMatchObject({ checkinExp: 90, checkinStreak: 7 })

  passDays(2)
  expect((await ask('GET growth')).myCheckinRank).toBe(0)
  expect((await ask('GET badges')).badges).toContainEqual(
    expect.objectContaining({ name: '七日来复', earned: true }),
  )
})
