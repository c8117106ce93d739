import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { grantRight, withdrawRights } from '@server/base/rights'
import { needReport } from '@server/charts/reports/reports'
import { includedVoiceMinutes } from '@server/charts/reports/selling'
import { addOrderKind, findOffer, inMonths } from '@server/orders/orderKinds'
import { onOrderUndone } from '@server/orders/orders'
import { addCoinKind } from '@server/payments/digitalCoins'
import { Hono } from 'hono'
import type { ReportVoicePacks, VoiceTopupPacks } from '@/agents/voice/offers'
import { describeQuota, sessionMaxSeconds } from './minutes'

interface Pack {
  /** Yuan. */
  price: number
  /** Unlimited without them. */
  minutes?: number
  bonus?: number
  /** For good without them. */
  months?: number
}

const pricePerMinuteCents = 60

/** For any talk. They are ordered by their number of minutes. */
const generalPacks = [10, 30, 60, 120].map((minutes) => ({
  minutes,
  amountYuan: (minutes * pricePerMinuteCents) / 100,
}))

/** For one chart report. They are ordered as "<report>:<key>"; the App Store knows them by their key. */
const reportPacks: Record<string, Pack> = {
  R20: { price: 9.9, minutes: 20, bonus: 5, months: 12 },
  R60: { price: 28, minutes: 60, bonus: 20, months: 12 },
  RMAX: { price: 98, months: 36 },
}

/** For one teacher's report, circle or course. */
const coinPacks: Record<string, { coins: number; minutes: number; bonus: number }> = {
  T10: { coins: 60, minutes: 10, bonus: 0 },
  T60: { coins: 300, minutes: 60, bonus: 10 },
  T140: { coins: 600, minutes: 140, bonus: 30 },
}

const packs: Record<string, Pack> = {
  ...reportPacks,
  ...Object.fromEntries(
    generalPacks.map(({ minutes, amountYuan }) => [minutes, { minutes, price: amountYuan }]),
  ),
}

function readTarget(targetId: string) {
  const colon = targetId.lastIndexOf(':')
  const { price, minutes, bonus = 0, months } = findOffer(packs, targetId.slice(colon + 1))
  return {
    price,
    months,
    minutes: minutes && minutes + bonus,
    reportId: targetId.slice(0, Math.max(colon, 0)),
  }
}

addOrderKind('VOICE_MINUTES', {
  describe(targetId) {
    const { price, minutes, months } = readTarget(targetId)
    return { price, title: `${months ? '报告续聊' : '语音时长'} ${minutes ? `${minutes} 分钟` : '不限时长'}` }
  },
  deliver({ userId, targetId, subjectId = '', id, quantity }) {
    const { minutes, months, reportId } = readTarget(targetId)
    grantRight({
      userId,
      kind: 'VOICE_MINUTES',
      targetId: subjectId ? readTarget(subjectId).reportId : reportId,
      quantity: minutes && minutes * quantity,
      until: months ? inMonths(months) : undefined,
      refId: id,
    })
  },
  apple: {
    businessType: 'VOICE_MINUTES',
    productType: 'CONSUMABLE',
    nameTarget: (targetId, subjectId) => subjectId || targetId,
    listOptions: () => ({ canTopUp: true, packs: generalPacks.map(({ minutes }) => ({ minutes })) }),
  },
})

onOrderUndone(({ id, type }) => {
  if (type === 'VOICE_MINUTES' || type === 'YUNZHU_MEMBER') withdrawRights(id)
})

addCoinKind('VOICE_MINUTES', ({ packKey }) => {
  if (!Object.hasOwn(coinPacks, packKey)) return undefined
  const { coins, minutes, bonus } = coinPacks[packKey]
  const seconds = (minutes + bonus) * 60
  return {
    amountCoin: coins,
    entitlement: { kind: 'VOICE_MINUTES', baseMinutes: minutes, bonusMinutes: bonus, seconds, days: 30 },
  }
})

export const routes = new Hono()

routes.get('/voice/my-quota', (c) =>
  c.json(
    success({
      ...describeQuota(needUser(c).id),
      charging: true,
      freeSessionMaxSeconds: 180,
      sessionMaxSeconds,
      includedSecondsPerReport: includedVoiceMinutes * 60,
    }),
  ),
)

routes.get('/voice/topup/packs', (c) => {
  const quota = describeQuota(needUser(c).id)
  const offer: VoiceTopupPacks = { ...quota, canTopUp: true, pricePerMinuteCents, packs: generalPacks }
  return c.json(success(offer))
})

routes.get('/voice/report-voice/packs', (c) => {
  const user = needUser(c)
  const reportId = c.req.query('contextId')
  if (!reportId) throw new Refusal('缺少报告编号')
  needReport(reportId, user.id)
  const offer: ReportVoicePacks = {
    canTopUp: true,
    notice: '续聊时长只用于这份报告，先于通用时长扣除。',
    packs: Object.entries(reportPacks).map(([key, { price, minutes = 0, bonus = 0, months }]) => ({
      key,
      targetId: `${reportId}:${key}`,
      iapTarget: key,
      unlimited: !minutes,
      minutes: minutes + bonus,
      baseMinutes: minutes,
      bonusMinutes: bonus,
      months,
      priceYuan: price,
    })),
  }
  return c.json(success(offer))
})
