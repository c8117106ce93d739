import { memberId, poetId } from '@server/base/accounts'
import { fellows } from '@server/base/fellows'
import { daysAgo } from '@server/base/records'
import { makeSanction, type NewSanction, type Sanction } from './sanctionRecord'

const warning = (circleId: string, userId: string, days: number, more: Partial<Sanction>): NewSanction => ({
  circleId,
  userId,
  type: 'WARNING',
  createdAt: daysAgo(days),
  expiresAt: daysAgo(days - 90),
  ...more,
})

const noSelling = { ruleText: '只谈滋味与用法，不发售卖链接。', muteId: 'CF1' }
const noReadings = '不断生死疾病，不私下收费看盘。'

const listRows = (): NewSanction[] => [
  {
    circleId: '107',
    userId: poetId,
    type: 'MUTE',
    auto: true,
    ruleText: noSelling.ruleText,
    reason: '累计 3 次警告，按圈规阶梯自动禁言。',
    evidence: '这只柴烧盏是朋友窑里出的，喜欢的可以找他。',
    strikeCount: 3,
    createdAt: daysAgo(0.5),
    expiresAt: daysAgo(-6.5),
  },
  warning('107', poetId, 0.51, {
    ...noSelling,
    reason: '帖子末尾附了窑口的店铺名。',
    evidence: '这只柴烧盏是朋友窑里出的，喜欢的可以找他。',
    strikeCount: 3,
  }),
  warning('103', memberId, 1.2, {
    ruleText: '引文注明篇名，引注写明注家。',
    reason: '这是朱子《集注》里的话，帖中写成了孔子所说。请补上注家。',
    evidence: '孔子说：“学之为言效也。”',
  }),
  warning('101', fellows[9].id, 4, {
    ruleText: '圈内命例与来信只供研习，不外传。',
    reason: '把周三的命例截图发到了站外。',
  }),
  warning('107', poetId, 19, { ...noSelling, reason: '评论里留了团购的口令。', strikeCount: 2 }),
  {
    circleId: '101',
    userId: fellows[14].id,
    type: 'MUTE',
    ruleText: noReadings,
    reason: '私信多位新成员，收费看盘。',
    createdAt: daysAgo(22),
    expiresAt: daysAgo(15),
  },
  warning('107', poetId, 41, { ...noSelling, reason: '晒茶时贴了购买链接。' }),
  warning('101', fellows[3].id, 47, {
    ruleText: '以文会友，不问出身；论事不论人。',
    reason: '讥讽提问的新人。',
  }),
  warning('101', memberId, 120, {
    ruleText: noReadings,
    reason: '回帖中谈到命主的病情。',
    evidence: '他说那一年住过院，正是冲日支的年份。',
    appeal: {
      status: 'UPHELD',
      content: '住院是命主自己在帖子里说的，我只是复述，没有下判断。',
      createdAt: daysAgo(119),
      resolution: '所引为当事人自述的往事，不属于预断疾病。',
    },
  }),
]

/** The newest first. */
export const firstSanctions = () =>
  listRows().map((row, index) => makeSanction({ ...row, id: `CF${index + 1}` }))
