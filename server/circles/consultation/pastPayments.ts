import { memberId } from '@server/base/accounts'
import { sowLedger } from '@server/base/ledger'
import { firstCalls } from './firstCalls'
import { firstQuestions } from './firstQuestions'

type Row = Parameters<typeof sowLedger>[2][number]

const ageOf = (time: string) => Math.round((Date.now() - Date.parse(time)) / 864_000) / 100

const forQuestions = firstQuestions()
  .filter(({ askerId }) => askerId === memberId)
  .flatMap(({ title, priceCoin, status, createdAt }): Row[] => {
    const paid: Row = [ageOf(createdAt), -priceCoin, 'question_pay', `提问托管：${title}`]
    return status === 'REFUNDED'
      ? [paid, [paid[0] - 0.1, priceCoin, 'question_refund', `提问退回：${title}`]]
      : [paid]
  })

const forCalls = firstCalls()
  .filter(({ callerId }) => callerId === memberId)
  .flatMap(({ prepaidCoin, refundedCoin, createdAt }): Row[] => {
    const held: Row = [ageOf(createdAt), -prepaidCoin, 'call_pay', '连麦咨询预扣']
    return refundedCoin ? [held, [held[0] - 0.01, refundedCoin, 'call_refund', '连麦预扣退回']] : [held]
  })

// 温知夏 bought just the coins that her consultations have cost, so she begins with the same balance as everybody.
const rows = [...forQuestions, ...forCalls]
const spent = rows.reduce((sum, [, amount]) => sum - amount, 0)
sowLedger(memberId, 'coin', [[14, spent, 'coin_recharge', '国学币充值'], ...rows])
