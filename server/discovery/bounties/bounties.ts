import { Refusal } from '@server/base/answers'
import { later } from '@server/base/later'
import { notify } from '@server/base/notify'
import { addPersonalData } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import { addCoins, spendCoins } from '@server/payments/coins'
import { adoptionTime, type Bounty, claimTime, validity } from './bountyRecord'
import { firstBounties } from './firstBounties'

/**
 *     OPEN ⇄ CLAIMED → ANSWERED → SETTLED      adopted, or not decided in time: the coins go to the answerer
 *     OPEN, CLAIMED → REFUNDED, EXPIRED        the coins go back to the asker
 *
 * The newest first.
 */
const bounties = keep(firstBounties)

const isUnanswered = ({ status }: Bounty) => status === 'OPEN' || status === 'CLAIMED'
const endOf = ({ createdAt }: Bounty) => Date.parse(createdAt) + validity

function tell(userId: string, { id }: Bounty, title: string, content: string): void {
  if (userId) notify(userId, { type: 'SYSTEM', title, content, targetType: 'BOUNTY', targetId: id })
}

function reopen(bounty: Bounty): void {
  Object.assign(bounty, { status: 'OPEN', answererId: '', lockExpireAt: undefined })
}

function giveBack(bounty: Bounty, status: 'REFUNDED' | 'EXPIRED'): void {
  const { id: refId, askerId, bountyCoin, givenCoin, title } = bounty
  bounty.status = status
  const description = `悬赏退回：${title}`
  addCoins(askerId, bountyCoin, { scene: 'bounty_refund', description, refId, givenCoin })
}

function expire(bounty: Bounty): void {
  if (!isUnanswered(bounty)) return
  const { askerId, title, bountyCoin } = bounty
  reopen(bounty) // no claim outlives its bounty
  giveBack(bounty, 'EXPIRED')
  tell(askerId, bounty, '悬赏已过期', `「${title}」48 小时内未获解答，${bountyCoin} 金币已退回钱包。`)
}

/** Does what time has done to it. */
function catchUp(bounty: Bounty): Bounty {
  if (bounty.status === 'CLAIMED' && Date.parse(bounty.lockExpireAt ?? '') <= Date.now()) reopen(bounty)
  if (endOf(bounty) <= Date.now()) expire(bounty)
  if (Date.parse(bounty.answeredAt ?? '') + adoptionTime <= Date.now()) adopt(bounty)
  return bounty
}

export const listBounties = () => bounties.records.map(catchUp)

export function needBounty(id: string): Bounty {
  const bounty = bounties.records.find((one) => one.id === id)
  if (!bounty) throw new Refusal('悬赏不存在或已删除', 404, 404)
  return catchUp(bounty)
}

export function postBounty(asked: Omit<Bounty, 'id' | 'status' | 'answererId' | 'createdAt'>): Bounty {
  const { askerId, requestId, bountyCoin, title } = asked
  const known =
    requestId && bounties.records.find((one) => one.askerId === askerId && one.requestId === requestId)
  if (known) return known
  const bounty: Bounty = {
    ...asked,
    id: crypto.randomUUID(),
    status: 'OPEN',
    answererId: '',
    createdAt: daysAgo(0),
  }
  bounty.givenCoin = spendCoins(askerId, bountyCoin, {
    scene: 'bounty_hold',
    description: `悬赏托管：${title}`,
    refId: bounty.id,
  })
  bounties.records.unshift(bounty)
  // The coins come back on time also when nobody looks at the question.
  later(`悬赏「${title}」到期`, () => expire(bounty), validity)
  return bounty
}

function needOpen({ status }: Bounty): void {
  if (status === 'CLAIMED') throw new Refusal('该悬赏已被其他答主抢答')
  if (status === 'ANSWERED') throw new Refusal('该悬赏已有回答，等待提问者采纳')
  if (status !== 'OPEN') throw new Refusal('该悬赏已结束，无法回答')
}

const isHeldBy = ({ answererId, status }: Bounty, userId: string) =>
  answererId === userId && status !== 'REFUNDED'

/** Who holds the claim may ask again: the reply may have been lost, or their answer refused. */
export function claimBounty(bounty: Bounty, userId: string): void {
  if (bounty.askerId === userId) throw new Refusal('不能回答自己发布的悬赏', 403, 403)
  if (isHeldBy(bounty, userId)) return
  needOpen(bounty)
  const lockExpireAt = new Date(Math.min(Date.now() + claimTime, endOf(bounty))).toISOString()
  Object.assign(bounty, { status: 'CLAIMED', answererId: userId, lockExpireAt })
}

export function answerBounty(bounty: Bounty, userId: string, answer: string, answerImages: string[]): void {
  if (!isHeldBy(bounty, userId)) {
    needOpen(bounty)
    throw new Refusal('抢答已超时，悬赏已重新开放，请再次提交')
  }
  if (bounty.answer === answer) return
  if (bounty.answer) throw new Refusal('你已回答过该悬赏')
  Object.assign(bounty, { status: 'ANSWERED', answer, answerImages, answeredAt: daysAgo(0) })
  later(`悬赏「${bounty.title}」自动采纳`, () => adopt(bounty), adoptionTime)
  const content = `「${bounty.title}」已有回答，等你采纳。7 天内没有采纳的，会自动采纳。`
  tell(bounty.askerId, bounty, '你的悬赏有了回答', content)
}

function adopt(bounty: Bounty): void {
  if (bounty.status === 'ANSWERED') settleBounty(bounty)
}

export function settleBounty(bounty: Bounty): void {
  const { id: refId, status, answererId, bountyCoin, givenCoin, title } = bounty
  if (status === 'SETTLED') return
  if (status !== 'ANSWERED') throw new Refusal('该悬赏没有可采纳的回答')
  bounty.status = 'SETTLED'
  const description = `悬赏所得：${title}`
  addCoins(answererId, bountyCoin, { scene: 'bounty_reward', description, refId, givenCoin })
  tell(answererId, bounty, '你的回答被采纳了', `「${title}」的 ${bountyCoin} 金币已存入你的钱包。`)
}

export function refundBounty(bounty: Bounty): void {
  if (bounty.status === 'REFUNDED') return
  if (!isUnanswered(bounty))
    throw new Refusal(bounty.answer ? '已有回答的悬赏不能撤销' : '悬赏已结束，赏金已退回')
  giveBack(bounty, 'REFUNDED')
  tell(bounty.answererId, bounty, '悬赏已撤销', `你抢答的「${bounty.title}」已被提问者撤销。`)
}

addPersonalData('posts', '悬赏问答', {
  read: (userId) =>
    bounties.records.flatMap(
      ({ askerId, answererId, title, description, answer, createdAt, answeredAt }): object[] => {
        if (askerId === userId) return [{ title, description, createdAt }]
        return answererId === userId && answer ? [{ answer, answeredAt }] : []
      },
    ),
  /** Nobody who stays loses coins by it: a given answer is paid, and a question that loses its answer is returned. */
  erase(userId) {
    for (const bounty of bounties.records) {
      if (bounty.askerId === userId && bounty.status === 'ANSWERED') settleBounty(bounty)
      if (bounty.askerId === userId) bounty.status = 'CLOSED' // or it would run out into a wallet that is gone
      if (bounty.answererId !== userId) continue
      if (bounty.status === 'CLAIMED') reopen(bounty)
      if (bounty.status === 'ANSWERED') giveBack(bounty, 'REFUNDED')
      Object.assign(bounty, { answererId: '', answer: undefined, answerImages: undefined })
    }
    bounties.records = bounties.records.filter(({ askerId }) => askerId !== userId)
  },
})
