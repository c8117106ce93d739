import { Refusal } from '@server/base/answers'
import { readTexts } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { needCircle } from '@server/circles/browse/circles'
import {
  type GovernanceConfig,
  type GovernanceSettings,
  governanceLadderChoices,
  mostSensitiveWords,
  toGovernanceConfig,
} from '@/circles/governance/governance'

/** What owners have set, by circle. Whether one agrees to the rules stands in the circle itself, where joining reads it. */
const chosen = keep(
  () =>
    new Map<string, Partial<GovernanceSettings>>([
      ['101', { sensitiveWordsEnabled: true, sensitiveWords: ['改运', '消灾', '加微信', '私下看盘'] }],
      ['107', { sensitiveWordsEnabled: true, sensitiveWords: ['下单', '包邮', '加微信'] }],
    ]),
)

export const configOf = (circleId: string): GovernanceConfig =>
  toGovernanceConfig({ ...chosen.records.get(circleId), requireRuleAck: needCircle(circleId).requireRuleAck })

export function changeSettings(
  circleId: string,
  { requireRuleAck, ...changes }: Partial<GovernanceSettings>,
): void {
  const circle = needCircle(circleId)
  // With nothing to agree to, nobody could join.
  if (requireRuleAck && !circle.rules.length) throw new Refusal('请先添加条文，再要求新成员确认圈规')
  circle.requireRuleAck = requireRuleAck ?? circle.requireRuleAck
  chosen.records.set(circleId, { ...chosen.records.get(circleId), ...changes })
}

export function readSettings(body: Record<string, unknown>): GovernanceSettings {
  function readChoice(name: 'warningThreshold' | 'muteDays' | 'postIntervalSeconds'): number {
    const choice = governanceLadderChoices[name].find((one) => one === body[name])
    if (choice === undefined) throw new Refusal('设置不在可选范围内')
    return choice
  }
  const sensitiveWords = readTexts(body.sensitiveWords)
  if (sensitiveWords.length > mostSensitiveWords) throw new Refusal(`敏感词最多 ${mostSensitiveWords} 个`)
  return {
    requireRuleAck: body.requireRuleAck === true,
    warningThreshold: readChoice('warningThreshold'),
    muteDays: readChoice('muteDays'),
    removeBanRejoin: body.removeBanRejoin !== false,
    newMemberReviewEnabled: body.newMemberReviewEnabled === true,
    sensitiveWordsEnabled: body.sensitiveWordsEnabled === true,
    sensitiveWords,
    postIntervalSeconds: readChoice('postIntervalSeconds'),
    reportAutoHideEnabled: body.reportAutoHideEnabled === true,
  }
}
