import { giveMemberDays, refuseLifetimeMember } from '@server/account/membership/terms'
import type { Account } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { book } from '@server/base/ledger'
import { keep } from '@server/base/records'
import { shippingAddresses } from '@server/orders/addresses'
import { addOrder, markPaid } from '@server/orders/orders'
import { addCoins } from '@server/payments/coins'
import { userCoupons } from '@server/shop/coupons'
import type { PointsProduct } from '@/account/points/points'
import { describePoints } from './earning'

interface Prize extends PointsProduct {
  /** May refuse, before it has given anything. */
  give(user: Account, refId: string): unknown
}

type Row = [id: string, title: string, points: number, stock: number]

const prize = ([id, title, points, stock]: Row, type: string, icon: string, give: Prize['give']): Prize => ({
  id,
  type,
  title,
  points,
  stock,
  icon,
  give,
})

const coupon = (row: Row, couponId: string) =>
  prize(row, 'COUPON', 'ticket', ({ id: userId }, id) =>
    userCoupons.records.push({ id, userId, couponId, used: false, usedAt: null }),
  )

const coins = (row: Row, amount: number) =>
  prize(row, 'COIN', 'coins', ({ id }, refId) =>
    addCoins(id, amount, { scene: 'points_reward', description: '积分兑换', refId, givenCoin: amount }),
  )

const memberDays = (row: Row, days: number) =>
  prize(row, 'VIP', 'crown', (user, refId) => {
    refuseLifetimeMember(user)
    giveMemberDays(user, days, refId, '积分兑换')
  })

/** Becomes an order that is paid, so that it is sent and followed like any other. */
const gift = (row: Row, icon: string) =>
  prize(row, 'GIFT', icon, (user, refId) => {
    const own = shippingAddresses.records.filter(({ userId }) => userId === user.id)
    const address = own.find(({ isDefault }) => isDefault) ?? own[0]
    if (!address) throw new Refusal('请先添加收货地址')
    const order = {
      type: 'PRODUCT',
      targetId: '',
      title: row[1],
      cover: '',
      amount: 0,
      shippingInfo: { ...address },
    }
    markPaid(addOrder(user, order), 'FREE', refId)
  })

const prizes = keep(() => [
  coins(['1', '10 国学币', 100, -1], 10),
  coupon(['2', '5 元通用券', 500, -1], '702'),
  memberDays(['3', '书院会员 7 天', 700, 150], 7),
  coins(['4', '100 国学币', 1000, 320], 100),
  gift(['5', '竹制书签一对', 1500, 36], 'bookmark'),
  coupon(['6', '20 元文房券', 2000, 80], '701'),
  memberDays(['7', '书院会员 30 天', 2800, 60], 30),
  gift(['8', '《心经》描红册', 3600, 12], 'notebook-pen'),
])

export const listPrizes = (): PointsProduct[] => prizes.records.map(({ give, ...shown }) => shown)

/** What each request has got, by its reference. */
const rewards = keep(() => new Map<string, string>())

export function exchange(user: Account, productId: string, requestId: string) {
  const refId = `${user.id}-${requestId}`
  const known = rewards.records.get(refId)
  if (known) return { reward: known, duplicate: true }
  const wanted = prizes.records.find(({ id }) => id === productId)
  if (!wanted) throw new Refusal('兑换商品不存在', 404, 404)
  if (wanted.stock === 0) throw new Refusal('该商品已兑完')
  if (describePoints(user).balance < wanted.points) throw new Refusal('积分不足')
  wanted.give(user, refId)
  if (wanted.stock > 0) wanted.stock--
  book({
    userId: user.id,
    currency: 'point',
    amount: -wanted.points,
    scene: 'exchange',
    description: `兑换：${wanted.title}`,
    refId,
  })
  rewards.records.set(refId, wanted.title)
  return { reward: wanted.title }
}
