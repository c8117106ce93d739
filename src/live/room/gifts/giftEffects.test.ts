import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { type GiftEvent, giftEventFromBroadcast, giftEventFromResponse } from './giftEvent'
import { useGiftEffects } from './useGiftEffects'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const context = {
  roomId: 'room',
  selfUserId: 'me',
  lookupGift: (id: string) => (id === 'fan' ? { name: '折扇', icon: 'fan.svg', level: 'mid' } : undefined),
}

let made = 0
const gift = (giftId: 'tea' | 'fan', changes: Partial<GiftEvent> = {}) => ({
  ...giftEventFromResponse({ id: ++made, giftId, quantity: 1 }, context)!,
  ...changes,
})

function openRoom() {
  const page = effectScope()
  const { scheduler, lanes } = page.run(useGiftEffects)!
  scheduler.enterRoom('room')
  return {
    scheduler,
    lanes,
    page,
    combos: () => lanes.combos.map(({ event, count }) => `${event.userId}×${count}`),
  }
}

test("one's own gift plays once, though the answer and the chat group both tell of it", () => {
  const { scheduler, lanes } = openRoom()
  const data = JSON.stringify({ type: 'LIVE_GIFT', recordId: 'r', giftId: 'fan', giftName: '', quantity: 2 })
  const told = giftEventFromBroadcast({ from: 'me', nick: '林砚', time: 0, payload: { data } }, context)
  const answered = giftEventFromResponse({ id: 'r', giftId: 'fan', quantity: 2 }, context)
  expect([scheduler.push(told), scheduler.push(answered)]).toEqual(['accepted', 'deduped'])
  expect(lanes.combos).toMatchObject([
    { count: 2, event: { userName: '我', giftName: '折扇', level: 'MID' } },
  ])
})

test('a gift of another room or of long ago is refused, and not remembered', () => {
  const { scheduler } = openRoom()
  const pushes = [{ roomId: 'other' }, { at: Date.now() - 15_001 }, { at: Date.now() - 15_000 }]
  const results = pushes.map((changes) => scheduler.push(gift('tea', { recordId: 'r', ...changes })))
  expect(results).toEqual(['cross-room', 'stale', 'accepted'])
})

test.each([
  [2900, 'me×2', true],
  [3100, 'me×1', false],
])('a repeat after %i ms shows %s', (pause, shown, isSameCombo) => {
  const { scheduler, lanes, combos } = openRoom()
  scheduler.push(gift('fan'))
  const { key } = lanes.combos[0]
  vi.advanceTimersByTime(pause)
  scheduler.push(gift('fan'))
  vi.advanceTimersByTime(3199)
  expect([combos(), lanes.combos[0].key === key]).toEqual([[shown], isSameCombo])
  vi.advanceTimersByTime(1)
  expect(combos()).toEqual([])
})

test('a fourth combo waits for a lane and gathers its repeats, while light gifts pass it', () => {
  const { scheduler, lanes, combos } = openRoom()
  for (const userId of 'abcdd') scheduler.push(gift('fan', { userId }))
  scheduler.push(gift('tea'))
  expect([combos(), lanes.lights.length]).toEqual([['a×1', 'b×1', 'c×1'], 1])
  vi.advanceTimersByTime(3200)
  expect([combos(), lanes.lights.length]).toEqual([['d×2'], 0])
})

test('in a flood light gifts give way, and neither the queue nor the memory of ids grows', () => {
  const { scheduler, lanes, page } = openRoom()
  for (let giver = 0; giver < 27; giver++) scheduler.push(gift('fan', { userId: `${giver}` }))
  for (let count = 0; count < 600; count++) scheduler.push(gift('tea'))
  expect(lanes).toMatchObject({ lights: [], overflowCount: 600 })
  expect(scheduler.snapshot()).toMatchObject({ queued: 24, dedupeSize: 512 })
  page.stop()
  expect([vi.getTimerCount(), scheduler.push(gift('tea'))]).toEqual([0, 'ignored'])
})

test.each([
  [8000, 1],
  [8001, 0],
])('back after %i ms, %i of the gifts that came meanwhile plays', (away, count) => {
  const { scheduler, lanes } = openRoom()
  scheduler.pause()
  scheduler.push(gift('tea'))
  expect(lanes.lights).toEqual([])
  vi.advanceTimersByTime(away)
  scheduler.resume()
  expect([lanes.lights.length, lanes.overflowCount]).toEqual([count, 0])
})

test('a reload keeps the effects, and what came while the room was closed never plays', () => {
  const { scheduler, combos } = openRoom()
  const late = gift('tea')
  scheduler.push(gift('fan'))
  scheduler.enterRoom('room')
  expect(combos()).toEqual(['me×1'])
  scheduler.closeRoom('unavailable')
  expect([combos(), scheduler.push(late)]).toEqual([[], 'room-closed'])
  scheduler.reopenRoom()
  expect([scheduler.push(late), scheduler.push(gift('tea'))]).toEqual(['deduped', 'accepted'])
})
