import type { EligibilityCheck, SeatType } from '@/business/institute/records'

export const memberApplySteps = ['了解机制', '选择席位', '确认身份', '提交申请', '等待审核']

export const memberApplyMechanismCards = [
  { icon: 'badge-check', title: '资格准入', note: '平台按所选席位核对真实数据，满足条件后才可提交申请' },
  { icon: 'users', title: '双轨席位', note: '讲席承担分享考核，研修席专注研学与圈层交流' },
  { icon: 'trending-up', title: '成长记录', note: '任务、活动与内容贡献进入年度成长记录与讲师观察体系' },
  { icon: 'shield-check', title: '审核生效', note: '管理层审核通过后会籍生效；当前申请不创建订单、不扣款' },
]

export const periodicTaskExamples = [
  { period: '月度任务', icon: 'video', label: '每月至少 1 次线上直播分享', proof: '以直播记录为准' },
  {
    period: '季度任务',
    icon: 'map-pin',
    label: '每季度至少 1 次线下沙龙分享',
    proof: '以驿站签到/活动记录为准',
  },
  { period: '年度任务', icon: 'mic', label: '每年至少 1 次大型分享', proof: '以研究院活动记录为准' },
]

interface SeatCard {
  name: string
  tagline: string
  stamp: string
  points: [icon: string, text: string][]
  /** What the application says of it. */
  summary: string
  duty: string
  /** Once it is sent. */
  outlook: string
}

export const instituteSeatCards: Record<SeatType, SeatCard> = {
  LECTURE: {
    name: '讲席',
    tagline: '分享席 · 以讲促学，成果沉淀',
    stamp: '承担分享考核',
    points: [
      ['mic', '义务：年度分享积分考核（100 分达标线 · 季度 15 分最低线）'],
      ['trending-up', '成长：积分与线下分享共同形成年度成长档位'],
      ['graduation-cap', '权益：讲师五级培养通道 → 签约进驿站授课 + 影响力榜单 + 带教资格'],
      ['refresh-cw', '考核不达标自动转研修席（籍在不驱逐）'],
    ],
    summary: '讲席申请 · 分享考核与讲师成长通道',
    duty: '讲席成员按年度任务积累分享成果，并进入讲师签约观察通道。',
    outlook: '通过分享任务积累成果，进入讲师签约观察通道',
  },
  STUDY: {
    name: '研修席',
    tagline: '学习席 · 专注研学，不担考核',
    stamp: '专注研学成长',
    points: [
      ['book-open', '义务：无分享考核，专注研学'],
      ['compass', '成长：不参与分享考核，专注研学与圈层交流'],
      ['users', '权益：全部分享内容 + 活动 + 圈层社交网络'],
      ['star', '优先咨询/约课权，后续可申请转讲席'],
    ],
    summary: '研修席申请 · 专注研学与圈层交流',
    duty: '研修席专注研学与圈层交流，不承担年度分享任务。',
    outlook: '参与研学、活动与圈层交流，持续沉淀专业能力',
  },
}

export const instituteIdentityChoices = [
  { role: 'INITIATOR', description: '研究院创始期加入，参与体系共建' },
  { role: 'TYPE_A', description: '有意申请分享、走向签约讲师方向' },
  { role: 'TYPE_B', description: '以学习深造为主，暂不承担分享任务' },
] as const

/** The first that fits is given. */
const advice: [words: RegExp, text: string][] = [
  [/owner|guest|role|圈主|嘉宾|身份/i, '先成为一个圈子的圈主或分享嘉宾——研究院的门槛正是圈子经营的晋升目标'],
  [/member|size|scale|成员|规模/i, '先把圈子做起来——这正是研究院的意义'],
  [/content|article|work|quality|作品|文章|质量/i, '持续产出优质内容，让作品替你说话'],
  [/activ|interact|活跃|互动|发帖/i, '近 90 天保持圈子发帖与互动，活跃是影响力的地基'],
  [/revenue|income|earn|创收|收入|经营/i, '圈子/课程创收是市场认可的证明，先深耕经营'],
  [/recommend|推荐/i, '找一位在院成员为你推荐（每人每年限荐 2 名）'],
  [/real|verif|实名/i, '先完成实名认证'],
  [/day|regist|注册/i, '平台注册需满 90 天，先沉淀一段时间'],
]

export const getEligibilityAdvice = ({ key, label }: EligibilityCheck): string =>
  advice.find(([words]) => words.test(key) || words.test(label))?.[1] ?? '继续积累，达到门槛后即可申请'
