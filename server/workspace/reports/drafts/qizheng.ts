import { beijingNow } from '@server/base/beijingTime'
import { elementNatures } from '@server/charts/judgement/elements'
import type { QizhengBody, QizhengChart } from '@/charts/qizheng/qizhengChart'
import { type Draft, seeDoctor } from './draft'

const natures: Partial<Record<string, string>> = {
  太阳: '光明外向，愿意担事',
  太阴: '细腻能容，重感受',
  木星: '宽厚好学，多得长者提携',
  火星: '急切果敢，成事快也易起争端',
  土星: '持重守信，成事虽慢而久',
  金星: '爽利重义，讲究体面',
  水星: '机敏善变，长于文字与盘算',
  紫气: '清高好静，近于宗教艺文',
  月孛: '心思多而隐，情绪易有起伏',
  罗睺: '好胜敢为，不耐受制',
  计都: '深沉多虑，遇事先想坏处',
}

const dignities = { 庙: '入庙，有力', 陷: '落陷，须借外力', 平: '力量中平' }
const roles = {
  恩: '是恩星，多有助力',
  用: '是用星，遇难能解',
  仇: '是仇星，须防暗耗',
  难: '是难星，最费心力',
}

export function draftQizheng(chart: QizhengChart): Draft {
  const { meta, palaces, bodies, patterns, notes, daxian, enYongChouNan } = chart
  const { en, yong, chou, nan } = enYongChouNan
  const houseAt = (branch: string) => palaces.find(({ zhi }) => zhi === branch)!.house.replace(/宫?$/, '宫')
  const readGuest = ({ name, role }: QizhengBody) =>
    `${name}在此，主${natures[name]}${role && `；它${roles[role]}`}。`

  const readGuestOfHealth = ({ name, role }: QizhengBody) => `${name}在此${role && `，它${roles[role]}`}。`

  /** By its lord, wherever that has gone, and by the bodies that stand in it. */
  function readHouse(house: string, matter: string): string {
    const isHealth = house === '疾厄' // of which a character says nothing
    const { zhi, lord } = palaces.find((palace) => palace.house === house)!
    const ruler = bodies.find(({ name }) => name === lord)!
    const guests = bodies.filter(({ palaceZhi }) => palaceZhi === zhi)
    const place = ruler.palaceZhi === zhi ? '坐守本宫' : `飞入${houseAt(ruler.palaceZhi)}`
    return [
      `${matter}看${houseAt(zhi)}。宫在${zhi}，宫主${ruler.name}${place}，${dignities[ruler.dignity]}。`,
      ...guests.map(isHealth ? readGuestOfHealth : readGuest),
      ...(guests.length || isHealth ? [] : [`宫内无星，便从宫主论：${natures[ruler.name]}。`]),
    ].join('')
  }

  const period = daxian.find(({ endYear }) => endYear >= beijingNow().year)
  const [helper, threat] = [elementNatures[en], elementNatures[nan]]
  return {
    geju: [
      `${meta.dayNight}，${notes.slice(0, 3).join('')}`,
      patterns.map(({ name, kind, desc }) => `合${kind}格「${name}」：${desc}`).join(''),
    ],
    wuxing: [
      `七政以命度所躔之宿定喜忌。此盘以${en}为恩、${yong}为用，这两行得地则顺；以${chou}为仇、${nan}为难，逢之宜守。`,
      bodies
        .filter(({ role, category }) => role && category === '七政')
        .map(
          ({ role, name, palaceZhi, dignity }) =>
            `${role}星${name}在${houseAt(palaceZhi)}，${dignities[dignity]}。`,
        )
        .join(''),
    ],
    shishen: [readHouse('命宫', '性情'), readHouse('福德', '心境')],
    career: [readHouse('官禄', '事业'), readHouse('财帛', '钱财')],
    marriage: [readHouse('妻妾', '婚姻'), readHouse('男女', '子女')],
    health: [
      readHouse('疾厄', '身体'),
      threat && `难星属${nan}，传统上对应${threat.organs}，平日宜${threat.care}。`,
      seeDoctor,
    ],
    advice: [
      period && readHouse(period.house, `${period.startYear} 至 ${period.endYear} 年的行限，`),
      helper && `恩星属${en}，方位在${helper.direction}，时令在${helper.months}，要紧的事可以排在那时。`,
    ],
  }
}
