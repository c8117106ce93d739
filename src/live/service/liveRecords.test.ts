import { afterEach, expect, test, vi } from 'vitest'
import { type AnalyticsAnswers, toRoomAnalytics } from './analytics'
import { normalizeLiveRoom } from './liveRoom'
import { toHostData, toManageList, toScheduleItem } from './officeRecords'
import { createWatchContextBackoff } from './watchContextBackoff'
import { toWatchContext, toWatchProducts } from './watchRecords'

afterEach(() => vi.useRealTimers())

test.each([
  ['WAITING', undefined, ['upcoming', 'preview', '-', 'scheduled', 90, 'preview']],
  ['LIVING', undefined, ['live', 'live', '进行中', 'live', 90, 'live']],
  ['REPLAY', '2026-03-05T10:00:00Z', ['replay', 'ended', '1小时0分', 'completed', 60, 'ended']],
  ['CANCELLED', '2026-03-05T08:00:00Z', ['replay', 'ended', '-', 'completed', 90, 'preview']],
])('a room that is %s, as card, row, schedule item and host data', (status, endTime, expected) => {
  const room = { status, startTime: '2026-03-05T09:00:00Z', endTime }
  const [row] = toManageList({ rooms: [room] }).list
  const item = toScheduleItem(room)
  const [data] = toHostData({ rooms: [room] }).rooms
  expect([
    normalizeLiveRoom(room).status,
    row.status,
    row.duration,
    item.status,
    item.duration,
    data.status,
  ]).toEqual(expected)
})

test('a room without a time has none in the schedule, rather than the present one', () => {
  expect(toScheduleItem({})).toMatchObject({ date: '', time: '' })
})

const silence: AnalyticsAnswers = {
  overview: {},
  trends: {},
  products: {},
  interactions: {},
  report: {},
  compare: {},
  audience: {},
}

test('the analytics of a room are read from its answers, and hold without any', () => {
  const trends = Array.from({ length: 61 }, (_, minute) => ({
    minute: new Date(2026, 2, 5, 20, minute).toISOString(),
    online: minute === 40 ? 99 : minute,
    orders: Number(minute >= 10),
    gmv: minute === 20 ? 300 : 0,
  }))
  const report = toRoomAnalytics({
    ...silence,
    overview: { orderCount: 3, gmv: 300 },
    trends: { trends },
    products: {
      products: [80, 220].map((revenue) => ({ productId: '1', title: `茶${revenue}`, sales: 1, revenue })),
    },
    compare: { previous: {}, changes: { views: '+12%', gmv: '-3%' } },
    audience: { gender: '男 1 / 女 2' },
  })
  expect(report.trafficData).toHaveLength(21)
  expect(report.trafficData).toContainEqual({ time: '20:40', value: 99 })
  expect(report.keyMoments.map(({ time }) => time)).toEqual(['20:40', '20:10', '20:20'])
  expect(report.coreStats.map(({ trend, change }) => `${trend} ${change}`)).toEqual([
    'up +12%',
    'flat —',
    'down -3%',
    'flat —',
  ])
  expect(report.audience.gender.map(({ value }) => value)).toEqual([33, 67])
  expect(report.insights).toEqual(['直播带货成交 3 单，GMV ¥300，「茶220」最畅销（售 1 件）。'])
  expect(toRoomAnalytics(silence)).toMatchObject({ keyMoments: [], insights: [], audience: { gender: [] } })
})

test('gifts need the room to allow them too, and what is being presented comes first', () => {
  expect(toWatchContext({ room: {}, interaction: { allowGift: true } }).interaction.allowGift).toBe(false)
  const products = toWatchProducts({ featuredProductId: 'c' }, [{ id: 'a' }, { id: 'b' }, { id: 'c' }])
  expect(products.map(({ id }) => id)).toEqual(['c', 'a', 'b'])
})

test('a failing context is asked for less and less often, until it answers', async () => {
  vi.setSystemTime(0)
  const backoff = createWatchContextBackoff()
  const askedAt: number[] = []
  for (let second = 0; second <= 52; second++) {
    vi.setSystemTime(second * 1000)
    await backoff.attempt(async () => {
      askedAt.push(second)
      if (second !== 50) throw new Error(second === 35 ? '请求失败(404)' : '网络异常')
    })
    expect(backoff.isAvailable()).toBe(second === 50)
  }
  expect(askedAt).toEqual([0, 1, 3, 7, 15, 25, 35, 50, 51, 52])
})
