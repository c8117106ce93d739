import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { trackedBatches } from '@server/core/system'
import { beforeEach, expect, test, vi } from 'vitest'
import { setAccessToken } from '@/core/session/session'
import { analytics, reportApiError } from './analytics'

const sentActions = () =>
  trackedBatches.records.map(({ events }) => events.map(({ action }) => action).join(' '))

beforeEach(async () => {
  vi.useFakeTimers()
  await vi.advanceTimersByTimeAsync(10_000)
  return () => vi.useRealTimers()
})

test('events leave together after three seconds, or at once when there are twenty', async () => {
  setAccessToken('token-1')
  analytics.click('feed_card', { id: '7' })
  analytics.search('易经')
  await vi.advanceTimersByTimeAsync(2999)
  expect(sentActions()).toEqual([])
  await vi.advanceTimersByTimeAsync(1)
  expect(trackedBatches.records).toMatchObject([
    {
      authorization: 'Bearer token-1',
      events: [
        { action: 'click', payload: { target: 'feed_card', id: '7' }, path: '', ts: Date.now() - 3000 },
        { action: 'search', payload: { keyword: '易经' } },
      ],
    },
  ])

  trackedBatches.records.length = 0
  for (let count = 0; count < 21; count++) analytics.custom('tap')
  await vi.advanceTimersByTimeAsync(0)
  expect(trackedBatches.records.map(({ events }) => events.length)).toEqual([20])
  await vi.advanceTimersByTimeAsync(3000)
  expect(trackedBatches.records.map(({ events }) => events.length)).toEqual([20, 1])
})

test('what cannot be delivered is dropped, and the next events are sent', async () => {
  refuseNext('POST /track/batch', new Refusal('', 500, 500))
  analytics.custom('lost')
  await analytics.flushNow()
  analytics.custom('next')
  await analytics.flushNow()
  expect(sentActions()).toEqual(['next'])
})

test('one failed call in five is told, without its query', async () => {
  const random = vi.spyOn(Math, 'random').mockReturnValue(0.2)
  reportApiError('/config/client?token=secret', 0)
  reportApiError('/shop/logistics/track', 500, 500)
  random.mockReturnValue(0.21)
  reportApiError('/config/client', 500, 500)
  await analytics.flushNow()
  expect(trackedBatches.records[0].events.map(({ payload }) => payload)).toEqual([
    { url: '/config/client', status: 0 },
  ])
})
