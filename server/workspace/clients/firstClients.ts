import { practitionerId, stationMasterId } from '@server/base/accounts'
import { toBeijingDate } from '@server/base/beijingTime'
import { fellows } from '@server/base/fellows'
import { daysAgo } from '@server/base/records'
import { products } from '@server/catalogue/products'
import type { Order } from '@server/orders/order'
import { nameGoods } from '@server/shop/checkout'
import type { Client, ServeLog } from './clients'

type Service = [daysAgo: number, type: string, amount: number | null, summary: string]
type FirstClient = Pick<Client, 'name'> & Partial<Client> & { services: Service[] }

/** Born in this leap year, with a birthday in so many days. */
const birthdayIn = (days: number, year: number) => `${year}${toBeijingDate(daysAgo(-days)).slice(4)}`

const listFirst = (): FirstClient[] => [
  {
    name: '林砚',
    gender: 'male',
    phone: '13800000001',
    birth: '1992-08-16 09:30',
    birthPlace: '杭州',
    tags: ['事业', '自学易理'],
    notes: '自己读《周易》，爱问所以然。讲断语时把依据一并说给他听。',
    services: [
      [3, 'paipan', null, '核对出生时辰，按真太阳时重排，时柱不变。'],
      [47, 'consult', 600, '线上问过一卦，想从出版社转去教书。建议先去试讲几次，再谈去留。'],
    ],
  },
  {
    name: '苏晚晴',
    gender: 'female',
    phone: '13800000007',
    birth: '1989-04-22 18:40',
    birthPlace: '苏州',
    tags: ['流年', '老客', '转介绍'],
    notes: '白天多在外拍片，晚上八点以后方便通话。',
    services: [
      [12, 'consult', 800, '流年运势一小时，聊了工作室要不要扩租。'],
      [68, 'course', 199, '报了《子平入门十二讲》。'],
      [130, 'consult', 1200, '八字精批，当面讲了两个钟头。'],
    ],
  },
  {
    name: '陆听泉',
    gender: 'male',
    phone: '13800000011',
    birth: '1978-10-09',
    birthPlace: '武夷山',
    tags: ['择日', '商户'],
    notes: '时辰记不清，家里人说在天亮前后。新茶室正在装修。',
    services: [
      [20, 'consult', 2400, '上门看新茶室的门向与茶席位置。'],
      [82, 'product', 396, '代购六寸综合罗盘一面。'],
    ],
  },
  {
    name: '温知夏',
    gender: 'female',
    phone: '13800000005',
    birth: '1995-06-11 14:20',
    birthPlace: '成都',
    source: 'card',
    tags: ['学业', '线上'],
    notes: '习惯文字沟通，不便接电话。',
    services: [[9, 'consult', 600, '在职读研还是换岗，两条路各讲了利弊。']],
  },
  {
    name: '江听雪',
    gender: 'female',
    phone: '13800000201',
    birth: `${birthdayIn(0, 1988)} 07:15`,
    birthPlace: '南京',
    tags: ['起名', '复购'],
    services: [
      [35, 'consult', 880, '为女儿起名，三个备选里定了“知微”。'],
      [101, 'paipan', 0, '孩子出生当天排盘，未收费。'],
    ],
  },
  {
    name: '宋时雨',
    gender: 'male',
    birth: birthdayIn(2, 1984),
    source: 'order',
    tags: ['课程学员'],
    services: [[55, 'course', 398, '报了《奇门遁甲：从排盘到断事》。']],
  },
  {
    name: '杨望山',
    gender: 'male',
    phone: '13800000010',
    tags: ['同行', '合婚'],
    notes: '常在山里，消息回得慢。',
    services: [[112, 'consult', 1000, '替侄子看合婚，顺带商量了婚期。']],
  },
  {
    name: '唐念慈',
    gender: 'female',
    phone: '13800000213',
    tags: ['六爻'],
    services: [[214, 'consult', 300, '问旧房何时能出手。劝她先比一比同小区的成交价。']],
  },
  { name: '韩既明', source: 'card', notes: '读书会上换的名片，想约一次流年。', services: [] },
  {
    userId: stationMasterId,
    name: '柳望舒',
    gender: 'female',
    phone: '13800000209',
    birth: birthdayIn(1, 1992),
    tags: ['读书会'],
    services: [[16, 'course', 79, '读书会后报了《〈大学〉八条目》。']],
  },
  {
    userId: stationMasterId,
    name: '魏长庚',
    gender: 'male',
    tags: ['书法'],
    services: [[98, 'product', 236, '松烟墨二两，送给老师。']],
  },
]

export const seedClients = (): Client[] =>
  listFirst().map(({ services, ...given }, index) => ({
    id: `client-${index + 1}`,
    userId: practitionerId,
    source: 'manual',
    tags: [],
    createdAt: daysAgo(services.at(-1)?.[0] ?? 5),
    ...given,
  }))

export const seedServeLogs = (): ServeLog[] =>
  listFirst().flatMap(({ userId = practitionerId, services }, index) =>
    services.map(([days, type, amount, summary]) => ({
      id: `service-${index + 1}-${days}`,
      userId,
      clientId: `client-${index + 1}`,
      type,
      amount,
      summary,
      servedAt: daysAgo(days),
    })),
  )

const referredGoods: [buyer: string, productId: string, daysAgo: number][] = [
  ['许南乔', '5010', 18],
  ['许南乔', '5011', 11],
  ['秦守一', '5012', 8],
]

export const seedReferredOrders = (): Order[] =>
  referredGoods.map(([buyer, productId, days], index) => {
    const product = products.records.find(({ id }) => id === productId)!
    return {
      ...nameGoods(product),
      id: `5e8a21c${index}-6d04-4b7e-9a31-0c2f7d64b924`,
      userId: fellows.find(({ nickname }) => nickname === buyer)!.id,
      referrerId: practitionerId,
      skuId: '',
      quantity: 1,
      amount: product.price,
      payAmount: product.price,
      originalAmount: product.price,
      status: 'COMPLETED',
      payMethod: 'WECHAT',
      createdAt: daysAgo(days),
      paidAt: daysAgo(days),
      shippedAt: daysAgo(days - 1),
      completedAt: daysAgo(days - 4),
    }
  })
