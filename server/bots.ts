import { Hono } from 'hono'
import type { ServerBot } from '@/agents/bot'
import { Refusal, success } from './answers'
import { daysAgo, keep } from './records'

export const agents = keep((): (ServerBot & { id: string })[] => [
  {
    id: '701',
    name: '子平先生',
    type: 'BAZI',
    intro: '把你的四柱讲成听得懂的话：日主强弱、用神喜忌、大运起伏，一问一答。',
    isFree: true,
    chatCount: 18_642,
    userCount: 5230,
    createdAt: daysAgo(210),
  },
  {
    id: '702',
    name: '杏坛伴读',
    type: 'CLASSICS_READING',
    intro: '陪你读《论语》《孟子》，先释字句，再谈义理，遇到难处举一反三。',
    isFree: true,
    voiceEnabled: true,
    chatCount: 24_310,
    userCount: 8911,
    createdAt: daysAgo(320),
  },
  {
    id: '703',
    name: '观象',
    type: 'YIJING_STUDY',
    intro: '六十四卦逐爻讲解，从彖、象到爻变，学会自己断一卦。',
    price: 9.9,
    chatCount: 9870,
    userCount: 3104,
    createdAt: daysAgo(95),
  },
  {
    id: '704',
    name: '青囊客',
    type: 'FENGSHUI',
    intro: '说说你家的坐向与格局，聊八宅、玄空与日常起居的布置。',
    price: 9.9,
    chatCount: 7425,
    userCount: 2266,
    createdAt: daysAgo(150),
  },
  {
    id: '705',
    name: '诗家清景',
    type: 'POETRY_ART',
    intro: '给出节令与心情，和你对句、改诗，讲平仄与用典。',
    isFree: true,
    chatCount: 6033,
    userCount: 2871,
    createdAt: daysAgo(4),
  },
  {
    id: '706',
    name: '起居郎',
    type: 'RITES_CULTURE',
    intro: '婚丧嫁娶、拜师访友、节气习俗，讲清来历，也讲今天怎么做才得体。',
    isFree: true,
    chatCount: 3120,
    userCount: 1408,
    createdAt: daysAgo(60),
  },
  {
    id: '707',
    name: '遁甲司马',
    type: 'QIMEN',
    intro: '看懂一盘奇门：值符值使、三奇六仪、门星神的配合。',
    price: 19.9,
    chatCount: 2788,
    userCount: 905,
    createdAt: daysAgo(30),
  },
  {
    id: '708',
    name: '砚边书童',
    type: 'WRITING_STUDIO',
    intro: '写序跋、拟斋号、润色文章，文白之间替你斟酌一字。',
    isFree: true,
    chatCount: 1956,
    userCount: 840,
    createdAt: daysAgo(18),
  },
])

export const bots = new Hono()

bots.get('/bots', (c) => {
  const type = c.req.query('type')
  return c.json(success(agents.records.filter((agent) => !type || agent.type === type)))
})

bots.get('/bots/ranking', (c) =>
  c.json(success(agents.records.toSorted((a, b) => Number(b.chatCount) - Number(a.chatCount)))),
)

bots.get('/bots/:id/quota', (c) => {
  const agent = agents.records.find(({ id }) => id === c.req.param('id'))
  if (!agent) throw new Refusal('智能体不存在', 404, 404)
  const isFree = !agent.price
  return c.json(success({ freeMode: isFree, freeUses: isFree ? 20 : 3, freeUsed: 0, pricePer10Coin: 10 }))
})
