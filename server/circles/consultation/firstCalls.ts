import { geomancerId, memberId, practitionerId } from '@server/base/accounts'
import { chengBoheng } from '@server/base/authors'
import { fellows } from '@server/base/fellows'
import { daysAgo } from '@server/base/records'
import { countBilledMinutes } from '@/circles/consultation/call'
import type { Call } from './callRecord'

const heldMinutes = 10

const ziping = { circleId: '101', expertId: practitionerId, pricePerMinute: 10 }
const qimen = { circleId: '102', expertId: geomancerId, pricePerMinute: 8 }
const yijing = { circleId: '106', expertId: chengBoheng.id, pricePerMinute: 6 }

const rated = (rating: number, ratingTags: string, ratingComment = '') => ({
  rating,
  ratingTags,
  ratingComment,
})
const disputed = (disputeStatus: Call['disputeStatus'], disputeReason: string) => ({
  disputeStatus,
  disputeReason,
})

type Row = [days: number, callerId: string, offer: typeof ziping, seconds: number, more?: Partial<Call>]

// biome-ignore format: one call to a line
const rows: Row[] = [
  [0.13, memberId, ziping, 385],
  [0.001, fellows[3].id, qimen, 0, { status: 'WAITING' }],
  [0.004, fellows[8].id, ziping, 0, { status: 'ONGOING', type: 'VIDEO' }],
  [0.6, fellows[5].id, ziping, 545, disputed('PENDING', '第六分钟起听不到声音，约有两分钟，请核对。')],
  [3.2, memberId, ziping, 0, { status: 'MISSED' }],
  [5.1, memberId, ziping, 600, { type: 'VIDEO', ...rated(5, '讲解清楚,耐心细致', '对着盘一步步问我怎么想，比直接给答案有用。') }],
  [9.4, memberId, ziping, 0, { status: 'REFUNDED' }],
  [12.2, memberId, ziping, 125, disputed('REJECTED', '只说了两分钟，为什么按三分钟计？')],
  [16, fellows[1].id, ziping, 478, { ...rated(4, '有实际方案'), ...disputed('RESOLVED', '挂断后计时似乎还走了一会儿。') }],
  [21, fellows[11].id, ziping, 290, rated(3, '准时守约', '术语多了些，初学跟着吃力。')],
  [27, fellows[14].id, ziping, 566, rated(5, '讲解清楚,性价比高')],
  [4, fellows[9].id, qimen, 512, rated(5, '有实际方案', '拆补与置闰的分别，总算弄明白了。')],
  [18, fellows[12].id, qimen, 344, rated(4, '耐心细致')],
  [7, fellows[2].id, yijing, 590, rated(5, '讲解清楚,准时守约')],
]

export const firstCalls = (): Call[] =>
  rows.map(([days, callerId, offer, durationSec, more = {}], place): Call => {
    const { status = 'ENDED' } = more
    const isOver = status !== 'WAITING' && status !== 'ONGOING'
    const prepaidCoin = offer.pricePerMinute * heldMinutes
    const settledCoin = status === 'ENDED' ? offer.pricePerMinute * countBilledMinutes(durationSec) : 0
    const endAt = isOver ? daysAgo(days - durationSec / 86_400) : undefined
    return {
      id: String(9801 + place),
      callerId,
      ...offer,
      type: 'VOICE',
      status,
      durationSec,
      prepaidCoin,
      settledCoin,
      refundedCoin: isOver ? prepaidCoin - settledCoin : 0,
      createdAt: daysAgo(days),
      startAt: status === 'ENDED' || status === 'ONGOING' ? daysAgo(days) : undefined,
      endAt,
      ratedAt: more.rating ? endAt : undefined,
      disputedAt: more.disputeStatus && endAt,
      ...more,
    }
  })
