import {
  calligrapherId,
  classicistId,
  geomancerId,
  memberId,
  merchantId,
  physicianId,
  poetId,
  practitionerId,
  readerId,
  stationMasterId,
  teaMasterId,
} from '@server/base/accounts'
import {
  banshan,
  chengBoheng,
  guHuaizhi,
  heYiqin,
  luZhibai,
  qingnang,
  suMing,
  wuLi,
  zhouWanqing,
} from '@server/base/authors'
import { fellows } from '@server/base/fellows'
import { daysAgo } from '@server/base/records'
import { landscape } from '@server/catalogue/landscape'
import type { CircleRole } from '@/circles/browse/roles'
import type { Circle, ExpertPrices, Membership } from './circleRecord'

type Seat = [userId: string, role: CircleRole, more?: Partial<Membership> & { daysLeft?: number }]

interface Row extends Partial<Omit<Circle, 'rules'>> {
  name: string
  intro: string
  tags: string[]
  rules?: string[]
  seats: Seat[]
  /** How many of the fellows have joined besides. */
  crowd: number
}

const asks = (question: number, peek: number, call: number, hours: number): ExpertPrices => ({
  questionPriceCoin: question,
  peekPriceCoin: peek,
  callPricePerMinuteCoin: call,
  questionTimeoutHours: hours,
})

const firstId = 101

const rows: Row[] = [
  {
    name: '子平命理研习社',
    intro: '每周细拆一个命例，只讲理路，不断吉凶。',
    tags: ['命理', '八字命理'],
    type: 'YEARLY',
    price: 99,
    announcement:
      '本月共读《子平真诠》\n读“论用神”诸篇，每周三晚八点拆例。交命例请隐去姓名，写明出生地与钟表时间，并先写下自己的看法：错的思路比对的结论更值得讨论。新来的朋友不必补完旧帖，先读置顶与精华即可跟上。',
    rules: [
      '以文会友，不问出身；论事不论人。',
      '圈内命例与来信只供研习，不外传。',
      '不断生死疾病，不私下收费看盘。',
    ],
    requireRuleAck: true,
    seats: [
      [practitionerId, 'OWNER', { title: '主讲', prices: asks(60, 6, 10, 24) }],
      [chengBoheng.id, 'GUEST', { title: '客座', prices: asks(40, 4, 0, 48) }],
      [geomancerId, 'PARTNER'],
      [memberId, 'MEMBER', { daysLeft: 9 }],
      [poetId, 'MEMBER', { daysLeft: -12 }],
    ],
    crowd: 38,
  },
  {
    name: '奇门遁甲实战营',
    intro: '一事一局，先写判断，事后回来对答案。',
    tags: ['易经', '奇门遁甲'],
    type: 'PAID',
    price: 168,
    announcement:
      '发局请注明起局时间与定局方法（拆补或置闰）。事情有了结果，务必回原帖补记，应与不应都要写。',
    seats: [
      [geomancerId, 'OWNER', { prices: asks(50, 5, 8, 48) }],
      [practitionerId, 'GUEST'],
      [qingnang.id, 'ADMIN'],
    ],
    crowd: 19,
  },
  {
    name: '论语晨读',
    intro: '每天清晨一章，读出声来，再说一句自己的话。',
    tags: ['儒家', '国学'],
    needApproval: true,
    announcement: '本周读《述而》\n每日六点半领读，先读白文，再看朱注；心得不拘长短，贵在是自己的话。',
    rules: ['引文注明篇名，引注写明注家。', '可以争义理，不可以讥人。'],
    seats: [
      [classicistId, 'OWNER', { title: '领读', prices: asks(30, 3, 0, 48) }],
      [guHuaizhi.id, 'GUEST', { title: '校书' }],
      [stationMasterId, 'ADMIN'],
      [readerId, 'MEMBER', { joinedAt: daysAgo(38) }],
      [memberId, 'MEMBER'],
      [zhouWanqing.id, 'MEMBER'],
      [practitionerId, 'MEMBER'],
    ],
    crowd: 40,
  },
  {
    name: '杨公风水堂',
    intro: '看山看水看人家。带着照片与平面图来，我们从采光通风说起。',
    tags: ['易经', '风水堪舆'],
    needApproval: true,
    rules: ['发宅图请隐去门牌与住址。', '不推销摆件，不以祸福吓人。'],
    requireRuleAck: true,
    seats: [
      [geomancerId, 'OWNER', { prices: asks(80, 8, 12, 72) }],
      [qingnang.id, 'PARTNER', { prices: asks(40, 4, 0, 48) }],
    ],
    crowd: 14,
  },
  {
    name: '晨课抄经',
    intro: '一支笔，一页纸，一刻钟。抄经也临帖，写坏的也贴出来。',
    tags: ['书法', '国学'],
    announcement: '交日课请拍全纸，写明所临何帖、用时多久。每周日挑十张细批。',
    seats: [
      [calligrapherId, 'OWNER', { prices: asks(20, 2, 0, 24) }],
      [wuLi.id, 'ADMIN', { title: '日课九年' }],
      [merchantId, 'GUEST', { title: '三代制墨' }],
      [banshan.id, 'MEMBER'],
      [memberId, 'MEMBER'],
      [readerId, 'MEMBER'],
    ],
    crowd: 30,
  },
  {
    name: '一日一卦',
    intro: '六十四天读一遍《周易》，读完再从乾卦开始。',
    tags: ['易经', '国学', '六爻'],
    announcement: '先读卦爻辞，再读《彖》《象》，最后才看各家的注。读不懂的地方原样贴出来，不必先装作懂了。',
    seats: [
      [chengBoheng.id, 'OWNER', { prices: asks(36, 3, 6, 48) }],
      [readerId, 'ADMIN', { title: '值日' }],
      [practitionerId, 'GUEST', { prices: asks(60, 6, 0, 24) }],
      [classicistId, 'MEMBER'],
    ],
    crowd: 35,
  },
  {
    name: '茶事与器物',
    intro: '岩茶与建盏。说喝过的，晒在用的。',
    tags: ['国学', '茶事'],
    rules: ['只谈滋味与用法，不发售卖链接。', '晒器请说明来历，不替人鉴定估价。'],
    requireRuleAck: true,
    seats: [
      [teaMasterId, 'OWNER'],
      [suMing.id, 'PARTNER', { prices: asks(18, 2, 0, 48) }],
      [heYiqin.id, 'MEMBER'],
      [poetId, 'MEMBER'],
    ],
    crowd: 22,
  },
  {
    name: '亲子读诗',
    intro: '睡前和孩子读一首诗。不考背诵，只记下他们问了什么；给宝宝起名，也从诗里找。',
    tags: ['诗词', '国学', '宝宝起名'],
    seats: [
      [zhouWanqing.id, 'OWNER'],
      [poetId, 'ADMIN'],
      [memberId, 'MEMBER'],
      [practitionerId, 'MEMBER'],
    ],
    crowd: 27,
  },
  {
    name: '节气养生',
    intro: '跟着二十四节气吃饭、睡觉、走路。只讲起居，不开方子。',
    tags: ['国学', '养生'],
    announcement: '圈内所谈都是日常起居，不能代替诊疗。身体不适，请先去医院。',
    seats: [
      [physicianId, 'OWNER'],
      [luZhibai.id, 'PARTNER'],
      [banshan.id, 'MEMBER'],
    ],
    crowd: 29,
  },
  {
    name: '紫微斗数夜谈',
    intro: '十四主星，一夜谈一颗。小圈慢聊，来的人都要开口。',
    tags: ['命理', '紫微斗数'],
    cover: '',
    needApproval: true,
    seats: [[practitionerId, 'OWNER']],
    crowd: 11,
  },
  {
    name: '老庄会读',
    intro: '帛书本与王弼本对着读《老子》，读完接着读《庄子》内七篇。',
    tags: ['道家', '国学'],
    needApproval: true,
    seats: [
      [guHuaizhi.id, 'OWNER'],
      [heYiqin.id, 'MEMBER'],
      [classicistId, 'MEMBER'],
    ],
    crowd: 16,
  },
  {
    name: '倚声填词社',
    intro: '每月一个词牌，依《词林正韵》。交来的每一首，都逐句改。',
    tags: ['诗词'],
    type: 'YEARLY',
    price: 128,
    announcement: '本月社课《鹧鸪天》，题目自拟。上片三四句与过片两个三字句宜作对仗，月底截稿。',
    seats: [
      [poetId, 'OWNER', { prices: asks(25, 2, 0, 72) }],
      [zhouWanqing.id, 'GUEST'],
      [readerId, 'MEMBER', { daysLeft: 12 }],
    ],
    crowd: 18,
  },
]

export const isFirstCircle = (id: string) => Boolean(rows[Number(id) - firstId])

const ageOf = (place: number) => 400 - place * 21

export const firstCircles = (): Circle[] =>
  rows.map(({ rules = [], seats, crowd, ...given }, place) => {
    const id = String(firstId + place)
    return {
      id,
      cover: landscape(`circle-${id}`),
      type: 'FREE',
      price: 0,
      needApproval: false,
      announcement: '',
      requireRuleAck: false,
      createdAt: daysAgo(ageOf(place)),
      ...structuredClone(given),
      rules: rules.map((text, index) => ({ id: `${id}-${index + 1}`, text })),
    }
  })

export const firstMemberships = (): Membership[] =>
  rows.flatMap(({ seats, crowd, type }, place) => {
    const circleId = String(firstId + place)
    const others = Array.from(
      { length: crowd },
      (_, index): Seat => [fellows[(place * 7 + index) % fellows.length].id, 'MEMBER'],
    )
    return [...seats, ...others].map(([userId, role, { daysLeft, ...more } = {}], index, all) => {
      const days = daysLeft === undefined ? ageOf(place) * (1 - index / all.length) : 365 - daysLeft
      const runsOut = type === 'YEARLY' && role === 'MEMBER'
      return {
        id: `${circleId}-${index + 1}`,
        circleId,
        userId,
        role,
        joinedAt: daysAgo(days),
        expireAt: runsOut ? daysAgo(-(daysLeft ?? 365 - (days % 365))) : null,
        ...structuredClone(more),
      }
    })
  })
