import { answerFrom, compose } from '@server/ai/compose'
import { findFact } from '@server/ai/facts'
import { readSources } from '@server/ai/passages'
import { describePerson } from '@server/base/accounts'
import { beijingMidnight, toBeijingDate } from '@server/base/beijingTime'
import { daysAgo } from '@server/base/records'
import {
  type Commission,
  listCommissions,
  ofThisMonth,
  settleDateOf,
  sumCommissions,
} from '@server/business/partners/commissions'
import { listBindings } from '@server/business/partners/customers'
import { commissionRates, stationPlan } from '@server/business/partners/plans'
import type { Station } from '@server/business/partners/stations'
import { isActive } from '@server/business/partners/term'
import { slotsOfBoard } from '@server/business/station/boards'
import { listSlots } from '@server/business/station/pins'
import { countDaysUntil, formatLedgerSum, formatPrice } from '@/core/format'
import { materials } from './firstMaterials'
import { countUses } from './materials'

const earned = (sales: Commission[]) => sumCommissions(sales, 'earned')
const yuan = (sales: Commission[]) => `**${formatLedgerSum(earned(sales))}**`
const numbered = (...steps: (string | false | undefined)[]) =>
  compose(...steps.filter(Boolean).map((step, place) => `${place + 1}. ${step}`))

const salesBetween = (station: Station, from: string, until = '9999') =>
  listCommissions(station).filter(({ createdAt }) => createdAt >= from && createdAt < until)

/** The sales that have the same value in this field, the group that earned most first. */
const rank = (sales: Commission[], field: 'title' | 'buyerId') =>
  [...new Set(sales.map((sale) => sale[field]))]
    .map((value) => sales.filter((sale) => sale[field] === value))
    .sort((one, other) => earned(other) - earned(one))

const listBestSellers = (sales: Commission[]) =>
  numbered(
    ...rank(sales, 'title')
      .slice(0, 3)
      .map((group) => `「${group[0].title}」${group.length} 单，${yuan(group)}`),
  )

/** Who has bought before and not for 30 days, by their purchases. */
const listQuiet = (station: Station) =>
  rank(listCommissions(station), 'buyerId').filter(([newest]) => newest.createdAt < daysAgo(30))

const countFreeSlots = (station: Station) =>
  slotsOfBoard - listSlots(station, 'home').filter(({ content }) => content).length

function compare(heading: string, now: Commission[], before: Commission[], nameOfBefore: string) {
  const change = earned(before) && Math.round((earned(now) / earned(before) - 1) * 100)
  const trend = change ? `，如今${change > 0 ? '多' : '少'}了 ${Math.abs(change)}%` : ''
  return compose(
    `## ${heading}`,
    `- 成交 ${now.length} 单，佣金 ${yuan(now)}`,
    `- ${nameOfBefore} ${before.length} 单，佣金 ${yuan(before)}${trend}`,
    now.length
      ? compose('### 佣金从哪里来', listBestSellers(now))
      : '还没有成交。先把海报发给最熟的几位书友。',
    now.length > 0 && now.length < 10 && '> 单数不多时，一两笔大单就能左右涨跌，不必急着改做法。',
  )
}

const tellWeek = (station: Station) =>
  compare(
    '近 7 天经营',
    salesBetween(station, daysAgo(7)),
    salesBetween(station, daysAgo(14), daysAgo(7)),
    '再前 7 天',
  )

function tellMonth(station: Station) {
  const today = toBeijingDate()
  const lastMonth = toBeijingDate(beijingMidnight(`${today.slice(0, 7)}-01`) - 1).slice(0, 7)
  const sales = listCommissions(station)
  const sameDays = sales.filter(({ createdAt }) => {
    const date = toBeijingDate(createdAt)
    return date.startsWith(lastMonth) && date.slice(8) <= today.slice(8)
  })
  return compare('本月收益', ofThisMonth(sales), sameDays, '上月同期')
}

function tellSettlement(station: Station) {
  const waiting = listCommissions(station).filter(({ isSettled }) => !isSettled)
  const dates = [...new Set(waiting.map(({ createdAt }) => settleDateOf(createdAt)))].sort()
  const dueOn = (date: string) => waiting.filter(({ createdAt }) => settleDateOf(createdAt) === date)
  return compose(
    '## 结算提醒',
    waiting.length ? `待结算 ${waiting.length} 笔，共 ${yuan(waiting)}。` : '目前没有待结算的佣金。',
    ...dates.map((date) => `- ${date} 入账 ${yuan(dueOn(date))}`),
    '> 每月的佣金在次月 25 日转入钱包，从那里可以提现。',
  )
}

function tellCustomers(station: Station) {
  const buyers = rank(listCommissions(station), 'buyerId')
  const quiet = listQuiet(station)
  const toCall = quiet
    .slice(0, 3)
    .map(
      ([{ buyerId, title, createdAt }]) =>
        `**${describePerson(buyerId).nickname}**：${toBeijingDate(createdAt)} 买过「${title}」`,
    )
  return compose(
    '## 客户与复购',
    `分站有 ${listBindings(station).length} 位客户，${buyers.length} 位下过单，其中 ${buyers.filter((sales) => sales.length > 1).length} 位买过不止一次。`,
    quiet.length > 0 && compose(`### ${quiet.length} 位已沉默 30 天，先问候`, numbered(...toCall)),
    '> 先问上次买的用得怎样，再荐下一样；一次只荐一样。',
  )
}

function tellChannels(station: Station) {
  const used = materials
    .map((material) => ({ ...material, count: countUses(station, material) }))
    .filter(({ count }) => count)
    .sort((one, other) => other.count - one.count)
    .slice(0, 3)
  const newcomers = listBindings(station).filter(({ boundAt }) => boundAt >= daysAgo(30))
  return compose(
    '## 推广渠道',
    `近 30 天新来 **${newcomers.length}** 位客户。海报、文案和链接带的是同一个推广码，分不出各自带来几位。`,
    used.length > 0 && '### 您用得最多的素材',
    ...used.map(
      ({ type, title, count }) => `- ${type === 'poster' ? '海报' : '文案'}「${title}」${count} 次`,
    ),
    '> 想比出高下，可以一周只用一个渠道，再看「客户洞察」里每周新增几位。',
  )
}

function tellStrategy(station: Station) {
  const [best] = rank(salesBetween(station, daysAgo(90)), 'title')
  const lead = best ? `「${best[0].title}」，它近 90 天带来的佣金最多` : '一门您自己听过的入门课'
  return compose(
    '## 四周推广安排',
    numbered(
      `**定主推**：首页第一位放${lead}。`,
      '**请熟人**：生成分站海报，逐个发给十位书友，附一句为什么想到他。',
      '**办共读**：选一篇短的经典，约一个晚上同读，散场时再给链接。',
      '**看结果**：数一数新客户和成交，只留下见效的那一种做法。',
    ),
    `> 课程佣金为 ${commissionRates.COURSE * 100}%，商品为 ${commissionRates.PRODUCT * 100}%。`,
  )
}

const tellRates = () =>
  `客户在您这里买课程，佣金是 ${commissionRates.COURSE * 100}%；会员 ${commissionRates.MEMBER * 100}%，圈子 ${commissionRates.CIRCLE * 100}%，商品 ${commissionRates.PRODUCT * 100}%。`

const tellLink = ({ code }: Station) =>
  `您的推广码是 **${code}**。在「站长工作台」点“推广码”，就能复制带着它的链接。`

const tellRefunds = () => '退款的那一单不计佣金；已经入账的，会从您钱包的收益里扣回。'

const tellTerm = (station: Station) =>
  isActive(station)
    ? `分站的服务期到 **${toBeijingDate(station.expireAt)}**，还有 ${countDaysUntil(station.expireAt)} 天。续费 ${formatPrice(stationPlan.price)}，从到期日往后顺延 ${stationPlan.serviceMonths} 个月。`
    : `分站不在服务期内，新订单不计佣金；续费 ${formatPrice(stationPlan.price)}，付款后马上恢复。`

const tellCopy = () =>
  compose(
    '现成的文案在「推广素材」里，复制就能发：',
    numbered(...materials.filter(({ type }) => type === 'copy').map(({ title }) => `「${title}」`)),
  )

function tellTasks(station: Station) {
  const [daysLeft, free, quiet] = [
    countDaysUntil(station.expireAt),
    countFreeSlots(station),
    listQuiet(station),
  ]
  const tasks = numbered(
    isActive(station)
      ? daysLeft <= 30 && `**续费**：服务期只剩 ${daysLeft} 天。`
      : '**恢复服务**：分站不在服务期内，新订单不计佣金。',
    free > 0 && `**补主推**：首页还空着 ${free} 个主推位。`,
    quiet.length > 0 && `**回访**：${quiet.length} 位老客户 30 天没有下单。`,
    !listBindings(station).length && '**找第一位客户**：保存一张海报发出去。',
    !(station.logo && station.intro) && `**补门面**：到「分站装修」补上${station.logo ? '简介' : ' Logo'}。`,
  )
  return compose(
    tasks ? compose('## 按轻重缓急', tasks) : '眼下没有要紧的事，照常每周分享一两次就好。',
    `> 服务期到 ${toBeijingDate(station.expireAt)}。`,
  )
}

/** The narrower subjects come first: "本周推广渠道" asks about channels. */
const subjects: [RegExp, (station: Station) => string][] = [
  [/比例|几成|抽成|佣金.{0,3}多少/, tellRates],
  [/推广码|推广链接/, tellLink],
  [/退款|退货/, tellRefunds],
  [/到期|续费|有效期/, tellTerm],
  [/文案|朋友圈/, tellCopy],
  [/结算|提现|到账|入账|时候/, tellSettlement],
  [/渠道|素材/, tellChannels],
  [/拉新|引流|新客/, tellStrategy],
  [/复购|沉默|回访|客户|留存|谁买|买得最多/, tellCustomers],
  [/事项|待办|先处理|先做/, tellTasks],
  [/策略|推广|方案|海报|主推|推(什么|啥|哪)/, tellStrategy],
  [/周|7 ?天|七天|最近/, tellWeek],
  [/收益|佣金|收入|赚|本月|经营|业绩|订单/, tellMonth],
]

/** From the station's own figures; a question about something on sale is answered from the catalogue. */
export async function answerMaster(question: string, station: Station): Promise<string> {
  const tell = subjects.find(([words]) => words.test(question))?.[1]
  if (tell) return tell(station)
  const known = await findFact(question)
  if (known) return known.text
  return answerFrom(question, await readSources(['catalogue'], station.userId), {
    opening: '平台上有这些相关的内容：',
    closing: '合适的话，可以在「主推管理」里放上首页。',
    nothingFound:
      '这个问题我手边没有可依据的资料。我能查的是分站的收益、客户、推广和结算，您可以从这几样问起。',
  }).text
}
