import { branchAt, earthlyBranches } from '@/charts/calendar/stemsBranches'
import type { QizhengBody, QizhengChart } from '@/charts/qizheng/qizhengChart'

interface Sky {
  bodies: QizhengBody[]
  /** The branch of the life palace. */
  life: string
  isDay: boolean
}

interface Pattern {
  name: string
  kind: '喜' | '忌'
  desc: string
  isMet: (sky: Sky) => boolean
}

const branchOf = ({ bodies }: Sky, name: string) => bodies.find((body) => body.name === name)!.palaceZhi

/** The branch so many palaces away from the life palace. */
const fromLife = ({ life }: Sky, steps: number) => branchAt(earthlyBranches.indexOf(life) + steps)

const holdsRole = (sky: Sky, role: QizhengBody['role']) =>
  sky.bodies.some((body) => body.category === '七政' && body.role === role && body.palaceZhi === sky.life)

const standsAt = (name: string, branch: string) => (sky: Sky) => branchOf(sky, name) === branch

/** Both luminaries stand so many palaces from the life palace, one on each side. */
const flanksLife = (steps: number) => (sky: Sky) => {
  const places = [branchOf(sky, '太阳'), branchOf(sky, '太阴')]
  return [steps, -steps].every((side) => places.includes(fromLife(sky, side)))
}

/** After 果老星宗. */
const patterns: Pattern[] = [
  { name: '日月夹命', kind: '喜', desc: '日月分居命宫两旁，得贵人扶持。', isMet: flanksLife(1) },
  { name: '日月拱命', kind: '喜', desc: '日月在命宫三合之位相照，名位易成。', isMet: flanksLife(4) },
  {
    name: '恩星守命',
    kind: '喜',
    desc: '生助命度之星临命宫，处事多得助力。',
    isMet: (sky) => holdsRole(sky, '恩'),
  },
  { name: '用星守命', kind: '喜', desc: '制难之星临命宫，遇险能解。', isMet: (sky) => holdsRole(sky, '用') },
  {
    name: '日出扶桑',
    kind: '喜',
    desc: '太阳临卯而昼生，光辉初上，早年有为。',
    isMet: (sky) => sky.isDay && branchOf(sky, '太阳') === '卯',
  },
  {
    name: '月照夜生',
    kind: '喜',
    desc: '夜生而太阴守命，清贵安闲。',
    isMet: (sky) => !sky.isDay && branchOf(sky, '太阴') === sky.life,
  },
  {
    name: '众星入庙',
    kind: '喜',
    desc: '七政有三星以上居于本垣，根基深厚。',
    isMet: ({ bodies }) =>
      bodies.filter(({ category, dignity }) => category === '七政' && dignity === '庙').length > 2,
  },
  {
    name: '难星守命',
    kind: '忌',
    desc: '克制命度之星临命宫，须防劳碌阻滞。',
    isMet: (sky) => holdsRole(sky, '难'),
  },
  { name: '仇星守命', kind: '忌', desc: '助难之星临命宫，交友宜慎。', isMet: (sky) => holdsRole(sky, '仇') },
  {
    name: '木打宝瓶',
    kind: '忌',
    desc: '木星入子宫宝瓶，受土所困，志大而缓成。',
    isMet: standsAt('木星', '子'),
  },
  { name: '火烧牛角', kind: '忌', desc: '火星入丑宫，躁进易折，宜忍耐。', isMet: standsAt('火星', '丑') },
  { name: '土埋双女', kind: '忌', desc: '土星入巳宫双女，心事沉滞，宜舒展。', isMet: standsAt('土星', '巳') },
  { name: '金骑人马', kind: '忌', desc: '金星入寅宫人马，奔波而财不易聚。', isMet: standsAt('金星', '寅') },
  {
    name: '水泛白羊',
    kind: '忌',
    desc: '水星入戌宫白羊，多言少定，宜守一业。',
    isMet: standsAt('水星', '戌'),
  },
]

export const findPatterns = (sky: Sky): QizhengChart['patterns'] =>
  patterns.filter(({ isMet }) => isMet(sky)).map(({ name, kind, desc }) => ({ name, kind, desc }))
