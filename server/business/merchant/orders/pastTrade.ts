import { fellows } from '@server/base/fellows'
import { daysAgo } from '@server/base/records'
import { seededRandom } from '@server/base/seededRandom'
import type { Order } from '@server/orders/order'
import { sowOrders } from '@server/orders/orders'
import { makePastOrder, type PastOrder } from '@server/orders/pastOrders'

const places = [
  ['江苏省', '苏州市', '姑苏区', '平江路 88 号'],
  ['山东省', '济南市', '历下区', '大明湖路 45 号'],
  ['四川省', '成都市', '青羊区', '草堂路 12 号'],
  ['广东省', '广州市', '越秀区', '文德路 67 号'],
  ['陕西省', '西安市', '碑林区', '书院门 23 号'],
  ['湖南省', '长沙市', '岳麓区', '麓山路 156 号'],
  ['浙江省', '绍兴市', '越城区', '蕺山街 9 号'],
]

/** `buyer` is a place among the fellows. */
type Sale = PastOrder & { buyer: number }

/** What waits in 松烟阁, and the orders that its after-sales are about. */
const recent = {
  unpaid: { targetId: '5002', status: 'PENDING', days: 0.004, buyer: 17 },
  gift: {
    targetId: '5001',
    status: 'PAID',
    days: 0.02,
    buyer: 3,
    giftCardMeta: { fromName: '沈砚秋', blessing: '愿你下笔有神，岁岁清安。', qrRef: 'card:shen-yanqiu' },
  },
  sutra: { targetId: '5023', status: 'PAID', days: 0.11, buyer: 8 },
  stone: { targetId: '5003', status: 'PAID', days: 0.6, buyer: 14, payMethod: 'ALIPAY' },
  seal: { targetId: '5024', status: 'PAID', days: 0.9, buyer: 1 },
  scroll: { targetId: '5021', status: 'SHIPPED', days: 1.1, buyer: 22 },
  dropped: { targetId: '5004', status: 'CANCELLED', days: 3.3, buyer: 25 },
  wrongPaper: { targetId: '5004', status: 'COMPLETED', days: 5.2, buyer: 6 },
  splitBrush: { targetId: '5002', status: 'COMPLETED', days: 8.7, buyer: 2 },
  crackedSeal: { targetId: '5024', status: 'COMPLETED', days: 10.4, buyer: 11 },
  orderedTwice: { targetId: '5023', status: 'REFUNDED', days: 11.5, buyer: 4, isKeptBack: true },
} satisfies Record<string, Sale>

const bestSellers = ['5001', '5001', '5002', '5002', '5002', '5004', '5004', '5023', '5023', '5024']

/** Ten weeks of ordinary trade, which has been growing; the first fellows are the regulars. */
function listOrdinarySales(): Sale[] {
  const draw = seededRandom('松烟阁')
  return Array.from({ length: 56 }, (_, index) => {
    const days = 1.3 + index * 0.28 + index ** 2 * 0.017 + draw(30) / 100
    return {
      targetId: bestSellers[draw(bestSellers.length) - 1],
      status: days < 3.2 ? 'SHIPPED' : 'COMPLETED',
      days,
      buyer: draw(draw(fellows.length)) - 1,
      payMethod: draw(3) === 1 ? 'ALIPAY' : 'WECHAT',
    }
  })
}

const idAt = (index: number) =>
  `${seededRandom(`order ${index}`)(0xefff_ffff).toString(16).padStart(8, '0')}-6b21-4c07-9a3e-52d8c41f${1000 + index}`

function makeSale({ buyer, ...sale }: Sale, index: number): Order {
  const { id: userId, nickname: name, phone } = fellows[buyer]
  const [province, city, district, detail] = places[buyer % places.length]
  const shippingInfo = { id: '', userId, name, phone, province, city, district, detail, isDefault: true }
  const order = makePastOrder({ ...sale, id: idAt(index), userId, shippingInfo }, index)
  return {
    ...order,
    parcel: order.parcel && { ...order.parcel, logisticsNo: `SF14026${73_650 + index * 37}` },
    paidAt: order.paidAt && daysAgo(sale.days - 0.001),
  }
}

/** The order and the buyer that an after-sale is about. */
export const findPastSale = (name: keyof typeof recent) => ({
  orderId: idAt(Object.keys(recent).indexOf(name)),
  userId: fellows[recent[name].buyer].id,
})

sowOrders(() => [...Object.values(recent), ...listOrdinarySales()].map(makeSale).reverse())
