import { type PillarKey, pillarKeys } from '@/charts/calendar/pillars'
import { twoDigits } from '@/core/format'
import { listIn } from '@/core/server/listIn'
import type { ServerBaziChart, ServerFlowYear, ServerLuckCycle, ServerPillar } from './serverChart'

export interface BaziChart {
  siZhu: Record<PillarKey, DisplayPillar>
  /** The names of the stars at each pillar. */
  shenSha: Record<PillarKey, string[]>
  /** 旺 相 休 囚 or 死 for each element, the strongest first. */
  wuxingState: Record<string, string>
  daYun: LuckCycle[]
  /** The years of the current luck cycle, else of the first. */
  liuNian: FlowYear[]
  relations: Record<'tianGan' | 'diZhi' | 'zhengZhu', string[]>
  zodiac: string
  lunarDate: string
  /** "09时07分" */
  realSolarTime: string
  jieQi: string
  qiYun: string
  taiYuan: Palace
  mingGong: Palace
  shenGong: Palace
  geJu: { name?: string } | null
  fenXiTiShi: Record<string, string[]> | null
}

export interface DisplayPillar {
  shiShen: string
  gan: string
  zhi: string
  cangGan: { gan: string; shen: string }[]
  naYin: string
  diShi: string
  ziZuo: string
  kongWang: string
  zhiShiShen: string
}

export interface FlowYear {
  year: number
  gan: string
  zhi: string
  shiShen: string
  shiShenZhi: string
  age: number
  active: boolean
}

export interface LuckCycle {
  /** The first of ten. */
  year: number
  gan: string
  zhi: string
  shiShen: string
  shiShenZhi: string
  active: boolean
  liuNian: FlowYear[]
}

export interface Palace {
  gan: string
  zhi: string
  naYin: string
}

export const serverPillarKeys = { year: 'nian', month: 'yue', day: 'ri', hour: 'shi' } as const
export const wuxingStateNames = ['旺', '相', '休', '囚', '死']

const energyKeys = { 木: 'mu', 火: 'huo', 土: 'tu', 金: 'jin', 水: 'shui' } as const

/** Fills every gap of the server's chart; a chart without pillars has pillars of empty texts. */
export function normalizeBaziChart(answer: unknown): BaziChart {
  const raw: Partial<ServerBaziChart> = Object(answer)
  const year = new Date().getFullYear()
  const cycles = listIn<ServerLuckCycle>(raw.qiYun, 'daYun')
  const holdsYear = ({ startYear, endYear }: Partial<ServerLuckCycle>) =>
    startYear !== undefined && endYear !== undefined && startYear <= year && year <= endYear
  const relations = (...names: string[]) =>
    names.flatMap((name) => listIn<string>(raw.fenXiTiShi, name) as string[])

  return {
    siZhu: byPillar((key) =>
      normalizePillar(raw.siZhu?.[serverPillarKeys[key]], raw.kongWang, key === 'day'),
    ),
    shenSha: byPillar((key) =>
      listIn<ServerBaziChart['shenSha'][number]>(raw.shenSha)
        .filter(({ pillar, name }) => pillar === serverPillarKeys[key] && name)
        .map(({ name }) => name!),
    ),
    wuxingState: rankElements(raw.wuXingEnergy),
    daYun: cycles.map((cycle) => ({
      year: cycle.startYear ?? 0,
      gan: cycle.tianGan ?? '',
      zhi: cycle.diZhi ?? '',
      shiShen: cycle.ganShiShen ?? '',
      shiShenZhi: cycle.zhiShiShen ?? '',
      active: holdsYear(cycle),
      liuNian: toFlowYears(cycle, year),
    })),
    liuNian: toFlowYears(cycles.find(holdsYear) ?? cycles[0], year),
    relations: {
      tianGan: relations('ganHe'),
      diZhi: relations('sanHe', 'sanHui', 'liuChong', 'liuHe', 'liuHai', 'sanXing', 'ziXing'),
      zhengZhu: relations('anHe', 'xiangPo', 'anJue'),
    },
    zodiac: raw.shengXiao ?? '',
    lunarDate: raw.lunarDate ?? '',
    realSolarTime: describeSolarTime(raw.taiYangShi),
    jieQi: '',
    qiYun: raw.qiYun?.desc ?? '',
    taiYuan: toPalace(raw.taiYuan),
    mingGong: toPalace(raw.mingGong),
    shenGong: toPalace(raw.shenGong),
    geJu: raw.geJu ?? null,
    fenXiTiShi: raw.fenXiTiShi ?? null,
  }
}

const byPillar = <T>(make: (key: PillarKey) => T) =>
  Object.fromEntries(pillarKeys.map((key) => [key, make(key)])) as Record<PillarKey, T>

export function normalizePillar(
  raw: Partial<ServerPillar> | undefined,
  kongWang: string | undefined,
  isDay: boolean,
): DisplayPillar {
  return {
    shiShen: isDay ? '日元' : (raw?.ganShiShen ?? ''),
    gan: raw?.gan ?? '',
    zhi: raw?.zhi ?? '',
    cangGan: listIn<ServerPillar['cangGan'][number]>(raw, 'cangGan').map(({ gan = '', shiShen = '' }) => ({
      gan,
      shen: shiShen,
    })),
    naYin: raw?.nayin ?? '',
    diShi: raw?.xingYun ?? '',
    ziZuo: '',
    kongWang: kongWang ?? '',
    zhiShiShen: raw?.zhiShiShen ?? '',
  }
}

function rankElements(
  energies: Partial<ServerBaziChart['wuXingEnergy']> | undefined,
): Record<string, string> {
  const ranked = Object.entries(energyKeys)
    .map(([element, key]) => ({ element, energy: Number(energies?.[key]) || 0 }))
    .sort((a, b) => b.energy - a.energy)
  return Object.fromEntries(ranked.map(({ element }, i) => [element, wuxingStateNames[i]]))
}

const toFlowYears = (cycle: Partial<ServerLuckCycle> | undefined, currentYear: number): FlowYear[] =>
  listIn<ServerFlowYear>(cycle, 'liuNian').map((flowYear) => ({
    year: flowYear.year ?? 0,
    gan: flowYear.ganZhi?.slice(0, 1) ?? '',
    zhi: flowYear.ganZhi?.slice(1) ?? '',
    shiShen: flowYear.ganShiShen ?? '',
    shiShenZhi: flowYear.zhiShiShen ?? '',
    age: flowYear.age ?? 0,
    active: flowYear.year === currentYear,
  }))

const toPalace = (raw: Partial<ServerBaziChart['taiYuan']> | undefined): Palace => ({
  gan: raw?.gan ?? '',
  zhi: raw?.zhi ?? '',
  naYin: raw?.nayin ?? '',
})

function describeSolarTime(time: Partial<ServerBaziChart['taiYangShi'] & {}> | null | undefined): string {
  if (time?.adjustedHour === undefined || time.adjustedHour === null) return ''
  const [hour, minute] = [Math.floor(time.adjustedHour), time.adjustedMinute ?? 0].map(twoDigits)
  return `${hour}时${minute}分${time.desc ? `（${time.desc}）` : ''}`
}
