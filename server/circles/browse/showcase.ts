import { success } from '@server/base/answers'
import { keep } from '@server/base/records'
import { Hono } from 'hono'
import type { KnowledgeShowcase } from '@/circles/browse/shelves'
import { needCircle } from './circles'

/** `leadsTo` names points of the same circle. */
type Point = [name: string, summary: string, ...leadsTo: string[]]

/** What each circle has chosen to show of its knowledge. */
const points = keep(
  (): Partial<Record<string, Point[]>> => ({
    101: [
      ['日主', '出生那一日的天干，代表命主自己；其余七字都对着它来论。', '十神', '月令'],
      ['月令', '出生月的地支，以节气分界。五行的旺衰先从这里看。', '格局', '调候'],
      ['十神', '以生克与阴阳同异，给其他干支与日主的关系起的十个名字。', '格局'],
      ['格局', '《子平真诠》以月令所藏与透出的天干定格，再论成败。'],
      ['调候', '生于严冬盛夏，先论寒暖燥湿。《穷通宝鉴》专讲此法。'],
    ],
    103: [
      ['仁', '孔子从不给它下同一个定义。樊迟问仁，答“爱人”；颜渊问仁，答“克己复礼”。', '礼', '忠恕'],
      ['礼', '待人行事的节度。林放问礼之本，孔子说“与其奢也，宁俭”。', '君子'],
      ['忠恕', '曾子所说的“一贯”之道。忠是尽自己的心，恕是“己所不欲，勿施于人”。'],
      ['君子', '本指有位的人，到《论语》里多指有德的人，常与“小人”对举。', '学'],
      ['学', '全书的第一个话题。不只是读书，也是待人处事的练习。', '仁'],
    ],
    106: [
      ['爻位', '一卦六爻，自下而上数。初、三、五是阳位，二、四、上是阴位。', '中正', '相应'],
      ['中正', '二、五居上下卦之中；阳爻居阳位、阴爻居阴位为正。'],
      ['相应', '初与四、二与五、三与上，一阴一阳则相应。'],
      ['十二消息卦', '从复到乾阳长，从姤到坤阴长，十二卦配十二个月。', '爻位'],
    ],
  }),
)

export const routes = new Hono()

routes.get('/circles/:id/knowledge-showcase', (c) => {
  const shown = points.records[needCircle(c.req.param('id')).id] ?? []
  const showcase: KnowledgeShowcase = {
    nodes: shown.map(([name, summary]) => ({ id: name, name, summary })),
    links: shown.flatMap(([source, , ...targets]) => targets.map((target) => ({ source, target }))),
  }
  return c.json(success(showcase))
})
