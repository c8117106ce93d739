import { practitionerId } from '@server/base/accounts'
import { chengBoheng, heYiqin, luZhibai, qingnang, suMing, tingsong, zhouWanqing } from '@server/base/authors'
import { keep } from '@server/base/records'

export interface CatalogueLive {
  id: string
  title: string
  intro: string
  hostId: string
  status: 'live' | 'upcoming' | 'replay'
  /** When it begins or began. */
  scheduledTime: string
  /** Of a room that is still to come: how many have booked it. */
  viewerCount: number
  /** The goods that are offered in it. */
  productIds: string[]
}

type Row = [
  title: string,
  intro: string,
  host: { id: string },
  status: CatalogueLive['status'],
  /** From now on. */
  hours: number,
  viewers: number,
  productIds?: string[],
]

const firstId = 6001

const rows: Row[] = [
  ['冬至一阳生：节气与养藏', '今夜只讲一件事：怎样好好睡觉', luZhibai, 'live', -0.6, 1284],
  ['围炉夜话：岩茶开汤', '牛栏坑、马头岩、倒水坑，三杯对喝', tingsong, 'live', -1.2, 476, ['5013', '5014']],
  [
    '连线看盘：你带八字，我讲思路',
    '不断吉凶，只说这张盘怎么读',
    { id: practitionerId },
    'upcoming',
    1.5,
    930,
  ],
  ['复卦夜读', '“七日来复”，到底是哪七日', chengBoheng, 'upcoming', 26, 612, ['5005', '5011']],
  ['雪夜琴会', '《梅花三弄》《乌夜啼》，弹到炭尽', heYiqin, 'upcoming', 50, 358, ['5022']],
  ['实地看一座百年祠堂', '从水口走到寝堂，全程步行', qingnang, 'replay', -72, 5430],
  ['苏轼的黄州四年', '一边种地，一边写完了他最好的文章', zhouWanqing, 'replay', -120, 8710],
  ['宋人点茶实操', '七汤点注，手把手', suMing, 'replay', -168, 3260, ['5015', '5016']],
]

export const lives = keep((): CatalogueLive[] =>
  rows.map(([title, intro, host, status, hours, viewerCount, productIds = []], index) => ({
    id: String(firstId + index),
    title,
    intro,
    hostId: host.id,
    status,
    scheduledTime: new Date(Date.now() + hours * 3_600_000).toISOString(),
    viewerCount,
    productIds,
  })),
)
