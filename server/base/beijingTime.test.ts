import { readdirSync, readFileSync } from 'node:fs'
import { inMonths } from '@server/orders/orderKinds'
import { callAs } from '@server/testing/callAs'
import { afterEach, expect, test, vi } from 'vitest'
import { toBeijingTime } from './beijingTime'
import { practitionerId } from './people'
import { resetRecords } from './records'

afterEach(() => vi.useRealTimers())

const ofMachine =
  /\.[gs]et(FullYear|Month|Date|Day|Hours)\(|new Date\([^()]*,|toLocale(Date|Time)|toDateString|\b(readTime|toWallClock)\(|\bformat(?!RunningTime)\w*(Date|Time|Day)\w*\((?!inBeijing)/

test("the server reads days and hours off Beijing's clock, not off its machine's", () => {
  const found = readdirSync('server', { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts'))
    .filter((file) => ofMachine.test(readFileSync(`server/${file}`, 'utf8')))
  expect(found).toEqual([])
})

test.each([
  ['2026-12-27T04:00:00Z', '2026-12-27'],
  ['2026-12-27T17:00:00Z', '2026-12-28'],
])('at %s, it is %s in Beijing for whoever starts the server', async (now, day) => {
  vi.setSystemTime(now)
  resetRecords()
  const { rooms } = (await callAs(undefined, 'GET /live/rooms?status=WAITING')).data
  const { appointments } = (await callAs(practitionerId, 'GET /practitioner/home')).data
  const read = (times: string[]) => times.map((time) => toBeijingTime(time).slice(0, 16)).sort()
  expect(read(rooms.map(({ startTime }: { startTime: string }) => startTime))[0]).toBe(`${day}T20:00`)
  expect(read(appointments.map(({ startAt }: { startAt: string }) => startAt))).toEqual(
    ['09:30', '17:00', '19:30'].map((hour) => `${day}T${hour}`),
  )
  expect(read([inMonths(12)])).toEqual([`${day.replace('2026', '2027')}T23:59`])
})
