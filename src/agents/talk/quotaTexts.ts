import type { BotQuota } from '@/agents/bot'

/** What the next question costs: `price` in a word, `left` above the field. `freeCount` is said where nothing is charged. */
export function describeQuota(quota: BotQuota | undefined, freeCount: number) {
  const texts = (price: string, left: string, isExhausted = false) => ({ price, left, isExhausted })
  if (!quota || (quota.pricePer10Coin <= 0 && !quota.usageFeeConfigured))
    return texts('免费使用', freeCount > 0 ? `剩 ${freeCount} 次` : '')
  const { memberFree, freeUses, freeUsed, paidRemaining, overageCoinPerUse: fee } = quota
  if (memberFree) return texts('会员畅享', '会员畅享')
  if (freeUses > freeUsed) return texts('免费试用', `免费试用剩 ${freeUses - freeUsed} 次`)
  if (paidRemaining > 0) return texts('套餐内次数', `追问包剩 ${paidRemaining} 次`)
  return fee
    ? texts(`${fee}币/次`, `无套餐或已超额，${fee}币/次`, true)
    : texts('超额费率待配置', '次数已用完；超额费率待配置', true)
}

/** After an answer, until the server has said it itself. */
export function countOneUse(quota: BotQuota): BotQuota {
  if (quota.memberFree) return quota
  if (quota.freeUsed < quota.freeUses) return { ...quota, freeUsed: quota.freeUsed + 1 }
  return { ...quota, paidRemaining: Math.max(0, quota.paidRemaining - 1) }
}
