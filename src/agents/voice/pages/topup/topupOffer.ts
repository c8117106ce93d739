import type { ScopedPack, ScopedPacks } from '@/agents/voice/offers'
import { voiceApi } from '@/agents/voice/voiceApi'
import { hasPurchaseIdentity } from '@/core/purchaseIdentity/identities'
import type { VoiceReturn } from '@/orders/paidServiceRoutes'
import { type CoinPurchaseItem, quoteCoinPurchase } from '@/payments/coinPurchase'
import { isIosPlatform } from '@/platform/system'

export interface CoinPack extends ScopedPack {
  amountCoin: number
  spec: CoinPurchaseItem
}

const coinScopes: Partial<Record<string, string>> = {
  teacher_report: 'TEACHER_REPORT',
  circle_assistant: 'CIRCLE',
  course_assistant: 'COURSE',
}

async function quoteCoinPacks(scope: string, resourceId: string): Promise<ScopedPacks<CoinPack>> {
  const quotes = await Promise.all(
    ['T10', 'T60', 'T140'].map(async (key) => {
      const spec: CoinPurchaseItem = { kind: 'VOICE_MINUTES', resourceId, scope, packKey: key }
      const { entitlement, ...quote } = await quoteCoinPurchase(spec)
      return { ...quote, ...entitlement, key, spec, minutes: (entitlement.seconds ?? 0) / 60 }
    }),
  )
  return {
    packs: quotes,
    canTopUp: quotes.some(({ canPurchase }) => canPurchase),
    reason: quotes[0].reason,
    notice: '分钟仅限当前老师报告、圈子或课程，先赠送后已购；买包后不重复扣币。',
  }
}

/** How minutes are sold depends on the talk that they are for, and then on the phone. */
export async function loadTopupOffer({ scene = '', contextId = '' }: VoiceReturn) {
  const scope = coinScopes[scene]
  if (scope) return { way: 'coins', list: await quoteCoinPacks(scope, contextId) } as const
  if (scene === 'report_dialogue')
    return { way: 'report', list: await voiceApi.getReportVoicePacks(contextId) } as const
  if (!isIosPlatform()) return { way: 'order', general: await voiceApi.getVoiceTopupPacks() } as const
  const [options, general] = await Promise.all([
    voiceApi.getAppleMinuteOptions(),
    hasPurchaseIdentity() ? voiceApi.getVoiceTopupPacks().catch(() => undefined) : undefined,
  ])
  return { way: 'apple', options, general } as const
}

export const meansNotOpen = (error: string) => /接口不存在|请求失败\(404\)|\/voice\/topup\/packs/.test(error)
