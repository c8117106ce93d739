import { daysAgo } from '@server/base/records'
import { streamAddress } from '@server/catalogue/films'
import type { NewRoom, Room } from './roomRecord'

export const noFigures: Room['seeded'] = {
  online: 0,
  peakOnline: 0,
  views: 0,
  likes: 0,
  giftCoin: 0,
  bookings: 0,
}

export const completeRoom = (given: NewRoom): Room => ({
  id: crypto.randomUUID(),
  description: '',
  cover: '',
  tags: [],
  status: 'WAITING',
  orientation: 'portrait',
  visibility: 'PLATFORM',
  quality: 'basic',
  price: 0,
  plannedMinutes: 90,
  productIds: [],
  stream: { hls: streamAddress, streamMode: 'ORIGIN' },
  isRecorded: true,
  chapters: [],
  selfOnly: false,
  removed: false,
  seeded: noFigures,
  createdAt: daysAgo(0),
  ...given,
})
