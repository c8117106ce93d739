import { memberPlans } from '@server/account/membership/plans'
import { overageCoinPerMinute } from '@server/agents/voice/minutes'
import { compose } from '@server/ai/compose'
import { findFact } from '@server/ai/facts'
import { coversQuestion, findPassages } from '@server/ai/passages'
import { answerCourtesy, listQuestions } from '@server/ai/talk'
import { type Account, isMember } from '@server/base/accounts'
import { inBeijing, toBeijingDate } from '@server/base/beijingTime'
import { newestFirst } from '@server/base/records'
import type { Order } from '@server/orders/order'
import { orders } from '@server/orders/orders'
import { followParcel, sendParcel } from '@server/orders/parcels'
import { getCoins } from '@server/payments/coins'
import type { ServiceReply } from '@/agents/talk/assistantApi'
import type { GuidedRecommendation } from '@/content/chat/recommendation'
import type { ChatTurn } from '@/content/chat/talkMessage'
import { helpQuestions } from '@/content/support/helpQuestions'
import { formatBill, formatMonthDay, formatOfflineDateTime, formatPrice } from '@/core/format'
import { path } from '@/core/server/path'
import { pointToThings } from './cards'
import { readNotebook } from './notebook'

const say = (answer: string, ...items: GuidedRecommendation[]): ServiceReply => ({
  answer,
  recommendation: items.length ? { presentation: 'inline', title: '可以从这里办理', items } : undefined,
})

const entry = (title: string, reason: string, href: string) => ({
  type: 'tool',
  data: { title, reason, href },
})

const orderCard = ({ id, title, cover, payAmount }: Order, reason: string, href = path`/orders/${id}`) => ({
  type: 'product',
  data: { title, cover, price: payAmount, reason, href },
})

const help = (words: string) => helpQuestions.find(({ question }) => question.includes(words))?.answer

const askToSignIn = say(
  '这要查您自己的记录，请先登录，再问我一次。',
  entry('登录', '登录后回到这里继续问', '/pkg-auth/login/index'),
)

/** The newest first; those that the question names, when it names any. */
function listOrders(user: Account, question: string): Order[] {
  const own = orders.records
    .filter(({ userId }) => userId === user.id)
    .map((order) => sendParcel(order))
    .sort(newestFirst)
  const isNamed = ({ title }: Order) =>
    (title.match(/\p{sc=Han}{2}/gu) ?? []).some((word) => question.includes(word))
  return own.some(isNamed) ? own.filter(isNamed) : own
}

const stateWords: Record<Order['status'], string> = {
  PENDING: '还没有付款',
  PAID: '已付款',
  SHIPPED: '已发货',
  COMPLETED: '已完成',
  CANCELLED: '已取消',
  REFUNDED: '已退款',
}

function describeParcel(order: Order): string {
  const [step] = order.parcel ? followParcel(order) : []
  if (!step) return `「${order.title}」已付款，商家正在打包，发出后就能查到单号。`
  const carrier = `${order.parcel?.company}，单号 ${order.parcel?.logisticsNo}`
  return `「${order.title}」${formatOfflineDateTime(inBeijing(step.time))} ${step.status}${step.location && `（${step.location}）`}。${carrier}。`
}

function tellParcels(question: string, user: Account): ServiceReply {
  const goods = listOrders(user, question).filter(({ type }) => type === 'PRODUCT')
  const onTheWay = goods.filter(({ status }) => status === 'PAID' || status === 'SHIPPED').slice(0, 3)
  if (!onTheWay.length) {
    const [last] = goods
    const about = last ? `最近的一单「${last.title}」${stateWords[last.status]}。` : ''
    return say(`没有查到在途的包裹。${about}`, entry('我的订单', '查看全部订单', '/orders'))
  }
  return say(
    compose(`您有 ${onTheWay.length} 个包裹还没有确认收货。`, ...onTheWay.map(describeParcel)),
    ...onTheWay.map((order) =>
      order.parcel
        ? orderCard(order, '查看物流的每一站', path`/orders/logistics?orderId=${order.id}`)
        : orderCard(order, '等待发货'),
    ),
  )
}

function tellOrders(question: string, user: Account): ServiceReply {
  const latest = listOrders(user, question).slice(0, 3)
  if (!latest.length)
    return say('您还没有下过订单。如果已经扣款却没有订单，请点下方的“需要人工协助”，附上付款截图。')
  const lines = latest.map(
    ({ title, createdAt, payAmount, status }) =>
      `${formatMonthDay(inBeijing(createdAt))}的「${title}」，${formatBill(payAmount)}，${stateWords[status]}。`,
  )
  return say(
    compose('您最近的订单是这些：', ...lines),
    entry('我的订单', '付款、取消和售后都在这里', '/orders'),
  )
}

function tellRefunds(question: string, user?: Account): ServiceReply {
  const last =
    user &&
    !question.includes('课程') &&
    listOrders(user, question).find(({ status }) => status === 'REFUNDED')
  return say(
    compose(
      last &&
        `您${formatMonthDay(inBeijing(last.createdAt))}下单的「${last.title}」已经退款，款项按原路退回。`,
      !question.includes('课程') && '实物商品请打开那一笔订单申请售后。',
      help('退款'),
      '要办理课程退款，请点下方的“需要人工协助”提交工单，写明课程名称和原因。',
    ),
    entry('我的订单', '找到要退的那一笔', '/orders'),
  )
}

function tellMembership(user?: Account): ServiceReply {
  const until = user?.memberExpire ? `有效期到 ${toBeijingDate(user.memberExpire)}` : '长期有效'
  const prices = Object.values(memberPlans).map(({ term, price }) => `${term}${formatPrice(price)}`)
  const state = isMember(user) ? `您已经是书院会员，${until}；续费会接在现有期限之后。` : '付款后立即生效。'
  return say(
    `书院会员：${prices.join('，')}。${state}会员向智能体提问不计次数，AI 伴读不限量。`,
    entry('书院会员', '查看权益与价格', '/vip'),
  )
}

const forAccount =
  (tell: (question: string, user: Account) => ServiceReply) => (question: string, user?: Account) =>
    user ? tell(question, user) : askToSignIn

/** What the records of the person or the platform answer, by the first words that the question has. */
const topics: [words: RegExp, tell: (question: string, user?: Account) => ServiceReply][] = [
  [
    /语音.*(时长|分钟|费|币)/,
    () =>
      say(
        `语音按分钟计，不足一分钟算一分钟。先用套餐里的时长，用完后每分钟 ${overageCoinPerMinute} 国学币。`,
        entry('语音时长', '查看余量与套餐', '/pkg-agent/agent/yunzhu-voice-topup'),
      ),
  ],
  [/退款|退货|退钱|退费|售后|[能以]退(?!出|群|圈)/, tellRefunds],
  [/发票/, () => say(compose(help('发票')), entry('申请发票', '选择已支付的订单', '/orders/invoice'))],
  [/快递|物流|包裹|发货|到哪|没收到|单号|什么时候到/, forAccount(tellParcels)],
  [/订单|付款|支付/, forAccount(tellOrders)],
  [/vip|会员/i, (_, user) => tellMembership(user)],
  [
    /币|余额|扣费/,
    forAccount((_, user) =>
      say(
        `您现在有 ${getCoins(user.id)} 国学币。向智能体提问先用免费次数，再用追问包，最后才扣币；同一个问题只计一次。`,
        entry('收支明细', '核对每一笔', '/wallet/transactions'),
      ),
    ),
  ],
  [
    /账号|登录|密码|验证码/,
    () =>
      say(
        compose(
          '登录不上时，可以改用手机验证码登录，或在登录页点“忘记密码”。',
          `想改密码：${help('密码')}`,
          '原手机号已经不用了，请点下方的“需要人工协助”。',
        ),
        entry('账号与安全', '密码、手机号与注销', '/mine/security'),
      ),
  ],
]

/** What our editors have written for customer service, with the title, the reason and the address of the page that helps. */
function findNote(question: string): ServiceReply | undefined {
  const note = readNotebook('SERVICE').find(({ words, isGeneral }) => !isGeneral && words.test(question))
  if (!note) return undefined
  const [title, reason, href] = note.titles
  return href ? say(note.text, entry(title, reason, href)) : say(note.text)
}

const helpPassages = helpQuestions.map(({ question, answer }) => ({ source: question, text: answer }))

/** From the person's own records, the help texts or the catalogue. A few words alone go on with what was asked before. */
export async function answerAsService(
  question: string,
  history: ChatTurn[],
  user?: Account,
): Promise<ServiceReply> {
  const courtesy = answerCourtesy(question)
  if (courtesy) return say(courtesy)

  const earlier = listQuestions(history)
  const findTopic = (text: string) =>
    findNote(text) ?? topics.find(([words]) => words.test(text))?.[1](question, user)
  const told =
    findTopic(question) ??
    (/^(那|还有)|呢[？?]?$/.test(question) ? findTopic(earlier.at(-1) ?? '') : undefined)
  if (told) return told

  const [helping] = findPassages(question, helpPassages, 1).filter((help) => coversQuestion(question, help))
  if (helping) return say(helping.text, entry('帮助中心', '更多常见问题', '/help'))

  const known = await findFact(question, earlier)
  if (known) return say(known.text)

  const things = pointToThings(question, ['course', 'circle', 'product', 'classic', 'paipan'])
  if (!things)
    return say('这个问题我没有查到答案。请说说是在哪个页面、遇到了什么；也可以点下方的“需要人工协助”。')
  return {
    answer: compose('为您在平台上找到了这些：', ...things.lines),
    recommendation: things.recommendation,
  }
}
