import type {
  LiveOrientation,
  LiveQuality,
  LiveVisibility,
  ReplayChapter,
  RoomStatus,
} from '@/live/service/liveRoom'

export interface Room {
  id: string
  hostId: string
  circleId: string
  title: string
  /** Its first line is what feeds show. */
  description: string
  cover: string
  /** The first is its category. */
  tags: string[]
  status: RoomStatus
  orientation: LiveOrientation
  visibility: LiveVisibility
  quality: LiveQuality
  /** Yuan; 0 for a free one. */
  price: number
  /** As announced, and once it has begun as it was. None for a room that is to begin at once. */
  startTime?: string
  endTime?: string
  plannedMinutes: number
  productIds: string[]
  featuredProductId?: string
  /** What viewers play while it is on air. */
  stream: { hls: string; streamMode: 'ORIGIN' | 'MIXED' }
  /** Whether a replay follows its end. */
  isRecorded: boolean
  /** What was really broadcast. Without it, the replay is the sample film. */
  recordingUrl?: string
  chapters: (ReplayChapter & { description?: string })[]
  /** Only its host sees it. */
  selfOnly: boolean
  /** Taken down by the platform. */
  removed: boolean
  /** Its figures from before the server started. */
  seeded: {
    online: number
    peakOnline: number
    views: number
    likes: number
    giftCoin: number
    bookings: number
  }
  createdAt: string
}

export type NewRoom = Pick<Room, 'hostId' | 'circleId' | 'title'> & Partial<Room>
