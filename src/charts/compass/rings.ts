import { earthlyBranches, sixtyJiazi } from '@/charts/calendar/stemsBranches'
import { trigramLines } from '@/charts/hexagrams/trigrams'
import { twentyFourMountains } from '@/charts/xuankong/flyingStars'
import { mountainAngle, wrapDegrees } from './bearings'

/** What is written on a ring, with the angle of its middle. */
export interface RingMark {
  name: string
  angle: number
}

const spread = (names: string[], start = 0): RingMark[] =>
  names.map((name, index) => ({ name, angle: wrapDegrees(start + (360 * index) / names.length) }))

/** The middle mountain of each of the eight directions (天元龙). */
const tianMountains = '子艮卯巽午坤酉乾'

export const plateMountains = twentyFourMountains.map((name, index) => ({
  name,
  angle: mountainAngle(index),
  isTian: tianMountains.includes(name),
}))

/** In the old characters, as plates are engraved; 乾 stands in the south. */
export const fuxiHexagramCircle = spread(
  [
    '乾 姤 大過 鼎 恒 巽 井 蠱 升 訟 困 未濟 解 渙 坎 蒙',
    '師 遯 咸 旅 小過 漸 蹇 艮 謙 否 萃 晉 豫 觀 比 剝',
    '坤 復 頤 屯 益 震 噬嗑 隨 無妄 明夷 賁 既濟 家人 豐 離 革',
    '同人 臨 損 節 中孚 歸妹 睽 兌 履 泰 大畜 需 小畜 大壯 大有 夬',
  ].flatMap((quarter) => quarter.split(' ')),
  180,
)

/** In the Later Heaven order. */
export const plateTrigrams = spread([...'坎艮震巽离坤兑乾']).map((mark) => ({
  ...mark,
  lines: trigramLines[mark.name],
}))

export const centreLabels = spread(['北', '东北', '东', '东南', '南', '西南', '西', '西北'])

export interface Dragon extends RingMark {
  /** One may sit on 珠宝 (吉), not on 火坑 (凶) or on an empty seam. */
  jiXiong: '吉' | '凶' | '空亡'
}

/** Three cells to a mountain: each branch spreads its five pairs over its own three and one cell at either side. */
function listDragons(): string[] {
  const cells = Array.from({ length: 72 }, () => '空')
  for (const branch of earthlyBranches) {
    const first = 3 * twentyFourMountains.indexOf(branch) - 1
    const pairs = sixtyJiazi.filter((pair) => pair.endsWith(branch))
    for (const [index, pair] of pairs.entries()) cells[(first + index) % 72] = pair
  }
  return cells
}

function judgeDragon(name: string): Dragon['jiXiong'] {
  if (name === '空') return '空亡'
  return '丙丁庚辛'.includes(name[0]) ? '吉' : '凶'
}

/** 穿山七十二龙 of the 三合 school, from the first cell of 壬. */
export const chuanshanDragonRing: Dragon[] = spread(listDragons(), 340).map((mark) => ({
  ...mark,
  jiXiong: judgeDragon(mark.name),
}))
