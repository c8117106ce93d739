import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getRecord, postJson, putJson } from '@/core/server/requestClient'
import { type Sent, toList } from '@/core/server/sent'
import { type LiveRoomAnalytics, toRoomAnalytics } from './analytics'
import { liveEarningsRanges } from './catalogues'
import {
  type LiveEarnings,
  type LiveReviewList,
  type LiveSettings,
  type LiveTeam,
  type SentOwnRooms,
  toHostData,
  toLiveSettings,
  toManageList,
  toReview,
  toScheduleItem,
  toStarCount,
  toTeamCandidate,
  toTeamMember,
} from './officeRecords'
import type { RoomProductItem } from './readRoom'

const read = <Fields>(address: string) => getRecord<Sent<Fields>>(address)

/** For a side figure, without which its page is still of use. */
const readOrNothing = <Fields>(address: string) => read<Fields>(address).catch((): Sent<Fields> => ({}))

const filtered = (address: string, filter = 'all') =>
  address + (filter === 'all' ? '' : path`?filter=${filter}`)

/** The host's back office. */
export const officeCalls = {
  getManageList: async () => toManageList(await read<SentOwnRooms>('/live/my-rooms')),

  getScheduleList: async () => toList((await read<SentOwnRooms>('/live/my-rooms')).rooms).map(toScheduleItem),

  async getHostData() {
    const [rooms, earnings] = await Promise.all([
      read<SentOwnRooms>('/live/my-rooms'),
      readOrNothing<LiveEarnings>('/live/earnings'),
    ])
    return toHostData(rooms, earnings.stats)
  },

  async getTeam(): Promise<LiveTeam> {
    const { members, available } = await read<LiveTeam>('/live/team')
    return { members: toList(members).map(toTeamMember), available: toList(available).map(toTeamCandidate) }
  },

  async getAnalytics(roomId: string): Promise<LiveRoomAnalytics> {
    const room = path`/live/rooms/${roomId}`
    const [overview, trends, products, interactions, report, compare, audience] = await Promise.all([
      read<object>(`${room}/dashboard/overview`),
      read<object>(`${room}/dashboard/trends`),
      read<object>(`${room}/dashboard/products`),
      read<object>(`${room}/dashboard/interactions`),
      read<object>(`${room}/report`),
      readOrNothing<object>(`${room}/compare`),
      readOrNothing<object>(`${room}/dashboard/audience`),
    ])
    return toRoomAnalytics({ overview, trends, products, interactions, report, compare, audience })
  },

  async getEarnings(range?: string): Promise<LiveEarnings> {
    const address = range ? path`/live/earnings?range=${range}` : '/live/earnings'
    const { ranges, stats, records } = await read<LiveEarnings>(address)
    return {
      ranges: ranges ?? liveEarningsRanges,
      stats: stats ?? { total: 0, reward: 0, goods: 0, gmv: 0, trend: 0 },
      records: toList(records),
    }
  },

  getProducts: async (filter?: string) =>
    listIn<RoomProductItem>(await read(filtered('/live/products', filter)), 'items'),

  async getSettings(): Promise<LiveSettings> {
    return toLiveSettings(await read<LiveSettings>('/live/settings'))
  },
  saveSettings: (settings: LiveSettings) => putJson('/live/settings', settings),

  async getReviews(filter?: string): Promise<LiveReviewList> {
    const { dist, reviews } = await read<LiveReviewList>(filtered('/live/reviews', filter))
    return { dist: toList(dist).map(toStarCount), reviews: toList(reviews).map(toReview) }
  },
  replyReview: (reviewId: string, reply: string) =>
    postJson<void>(path`/live/reviews/${reviewId}/reply`, { reply }),
}
