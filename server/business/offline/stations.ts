import { chengBoheng, guHuaizhi, heYiqin, luZhibai, suMing, wuLi, zhouWanqing } from '@server/base/authors'
import { keep } from '@server/base/records'

export interface Station {
  id: string
  ownerId: string
  name: string
  city: string
  address: string
  phone: string
  status: 'PENDING' | 'ACTIVE' | 'REJECTED'
  cover?: string
  /** The platform's teachers who also teach here. */
  lecturerIds: string[]
  /** Goods of the mall that can be seen here. */
  shownGoodsIds: string[]
}

/** A course or an event, held once. */
interface Gathering {
  id: string
  stationId: string
  title: string
  cover: string
  /** Yuan, paid at the door. */
  price: number
  startTime: string
}

const landscape = (name: string) => `/api/v1/pictures/landscapes/${name}.svg`

// biome-ignore format: one station a line
const rows: [id: string, name: string, city: string, address: string, owner: { id: string }, goods: string[]][] = [
  ['9801', '湖山读书处', '杭州', '西湖区满觉陇路，桂花树下的小院', guHuaizhi, ['5006']],
  ['9802', '运河茶寮', '杭州', '拱墅区桥西直街，拱宸桥西堍', suMing, ['5015', '5016']],
  ['9803', '平江琴社', '苏州', '姑苏区平江路，大儒巷口', heYiqin, ['5022', '5017']],
  ['9804', '沧浪诗屋', '苏州', '姑苏区沧浪亭街，可园东侧', zhouWanqing, ['5020']],
  ['9805', '琉璃厂临池馆', '北京', '西城区琉璃厂东街，二层', wuLi, ['5001', '5002', '5003']],
  ['9806', '国子监读易堂', '北京', '东城区国子监街，西口牌楼内', chengBoheng, ['5005', '5011']],
  ['9807', '浣花四时堂', '成都', '青羊区浣花南路，临溪', luZhibai, ['5019', '5020']],
]

export const stations = keep((): Station[] =>
  rows.map(([id, name, city, address, owner, shownGoodsIds]) => ({
    id,
    ownerId: owner.id,
    name,
    city,
    address,
    phone: '',
    status: 'ACTIVE',
    cover: landscape(`station${id}`),
    lecturerIds: [owner.id],
    shownGoodsIds,
  })),
)

/** Of one city, or of all. */
export const listOpenStations = (city?: string) =>
  stations.records.filter(
    (station) => station.status === 'ACTIVE' && (city === undefined || station.city === city),
  )

type GatheringRow = [stationId: string, title: string, inDays: number, hour: number]

const toGatherings = (firstId: number, given: GatheringRow[]): Gathering[] =>
  given.map(([stationId, title, inDays, hour], index) => {
    const start = new Date(Date.now() + inDays * 86_400_000)
    start.setUTCHours(hour - 8, 0, 0, 0) // the hour is that of Beijing
    const id = String(firstId + index)
    return {
      id,
      stationId,
      title,
      cover: landscape(`gathering${id}`),
      price: 0,
      startTime: start.toISOString(),
    }
  })

export const stationCourses = keep(() =>
  toGatherings(9821, [
    ['9801', '一页宋版书怎么看：版式、讳字与刻工', 3, 14],
    ['9802', '点茶初学：从调膏到击拂', 5, 10],
    ['9803', '第一次摸琴：勾、剔、抹、挑', 4, 15],
    ['9805', '隶书的一横：蚕头与雁尾', 2, 19],
    ['9806', '五十根蓍草，亲手起一卦', 6, 14],
    ['9807', '《四气调神大论》共读', 3, 19],
  ]),
)

export const stationEvents = keep(() =>
  toGatherings(9841, [
    ['9801', '孤山访碑：带一本《论语》去散步', 8, 9],
    ['9804', '沧浪亭下飞花令', 7, 14],
    ['9805', '旧帖交换会', 9, 13],
  ]),
)

export const stationProducts = keep(() => [
  { id: '9861', stationId: '9802', name: '点茶用白茶粉 · 三十克' },
  { id: '9862', stationId: '9803', name: '古琴丝弦 · 一副' },
  { id: '9863', stationId: '9805', name: '毛边纸 · 米字格一刀' },
])
