import { findAccount, isMember } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import { findRights } from '@server/base/rights'
import { getCoins, spendCoins } from '@server/payments/coins'
import type { BotChatReply } from '@/agents/talk/botChatApi'
import type { BotUsageStatus } from '@/agents/talk/usageTicket'
import type { Bot } from './bots'
import { questionPackage } from './selling'

/** What became of one request. It never changes again. */
interface Usage extends BotUsageStatus {
  userId: string
  botId: string
  wasFree?: boolean
  reply?: BotChatReply
}

const usages = keep((): Usage[] => [])

const listUsages = (userId: string, bot: Bot) =>
  usages.records.filter((usage) => usage.userId === userId && usage.botId === bot.id)

const listPackages = (userId: string, bot: Bot) =>
  findRights(userId, 'BOT_COUNT', bot.id).filter(({ quantity }) => quantity)

export function describeQuota(bot: Bot, userId = '') {
  const memberFree = isMember(findAccount(userId))
  const freeUsed = listUsages(userId, bot).filter(({ wasFree }) => wasFree).length
  const paidRemaining = listPackages(userId, bot).reduce((sum, { quantity = 0 }) => sum + quantity, 0)
  const isIncluded = memberFree || freeUsed < bot.freeUses || paidRemaining > 0
  return {
    ...{ memberFree, freeUsed, paidRemaining },
    freeUses: bot.freeUses,
    packageEnabled: true,
    pricePer10Coin: questionPackage.amountCoin,
    usageFeeConfigured: bot.fee !== undefined,
    overageCoinPerUse: bot.fee,
    // It names what the next question costs, so that nobody pays coins whose screen still showed a free one.
    billingRevision: isIncluded ? 'included' : `coin-${bot.fee}`,
  }
}

const findUsage = (userId: string, bot: Bot, requestId: string) =>
  listUsages(userId, bot).find((usage) => usage.requestId === requestId)

/** A request that has not arrived is released by being asked about: it is not charged if it comes later. */
export function closeUsage(userId: string, bot: Bot, requestId: string): BotUsageStatus {
  const known = findUsage(userId, bot, requestId)
  if (!known) usages.records.push({ userId, botId: bot.id, requestId, status: 'RELEASED' })
  return {
    requestId,
    status: known?.status ?? 'RELEASED',
    reason: known?.reason,
    chargedCoin: known?.chargedCoin ?? 0,
  }
}

/**
 * Takes a free use, else one of a package, else coins, and then delivers: once for each request. A call that names
 * no request is one of its own, and has seen no price. What was not answered is not counted.
 */
export function chargeOnce(
  userId: string,
  bot: Bot,
  sent: { requestId: string; billingRevision: unknown; isMiss?: boolean },
  deliver: () => BotChatReply,
): BotChatReply {
  const requestId = sent.requestId || crypto.randomUUID()
  const known = findUsage(userId, bot, requestId)
  if (known?.reply) return known.reply
  if (known) throw new Refusal('原请求已释放，未再次生成；如仍需解答，请另发新问题')

  const close = (outcome: Partial<Usage> & BotUsageStatus) =>
    usages.records.push({ userId, botId: bot.id, requestId, ...outcome })
  function refuse(refusal: Refusal, reason?: string): never {
    close({ status: reason ? 'REJECTED_NOT_CHARGED' : 'RELEASED', reason })
    throw refusal
  }

  const { memberFree, freeUses, freeUsed, billingRevision } = describeQuota(bot, userId)
  const isCounted = !memberFree && !sent.isMiss
  const wasFree = isCounted && freeUsed < freeUses
  const [bought] = listPackages(userId, bot)
  let chargedCoin = 0
  if (isCounted && !wasFree) {
    if (bought?.quantity) bought.quantity--
    else if (!bot.fee) refuse(new Refusal('追问次数已用完，请购买追问包'), 'RATE_NOT_CONFIGURED')
    else if (sent.requestId && sent.billingRevision !== billingRevision)
      refuse(new Refusal(`现在每次提问需${bot.fee}国学币，本次未扣币，请核对后再问`))
    else if (getCoins(userId) < bot.fee) refuse(new Refusal('国学币余额不足', 302001), 'INSUFFICIENT_COIN')
    else {
      chargedCoin = bot.fee
      spendCoins(userId, bot.fee, {
        scene: 'bot_usage',
        description: `向${bot.name}提问`,
        refId: `${userId}:${bot.id}:${requestId}`,
      })
    }
  }
  const reply = deliver()
  close({ status: 'DELIVERED', chargedCoin, wasFree, reply })
  return reply
}

addPersonalData('orders', 'agentUsage', ownRecords(usages))
