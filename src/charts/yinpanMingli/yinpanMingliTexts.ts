import { earthlyBranches, zodiacAnimals } from '@/charts/calendar/stemsBranches'
import { nameSex } from '@/charts/qimen/nativity'
import type { YinpanBoard } from '@/charts/qimen/yinpanBoard'
import { describeMonthGeneral, formatDateLine, listPillars } from '@/charts/qimen/yinpanTexts'
import { type YinpanMingliParams, yinpanMingliTitle } from './yinpanMingliCast'

export const getZodiacAnimal = ({ sizhu }: YinpanBoard) =>
  zodiacAnimals[earthlyBranches.indexOf(sizhu.year.zhi)]

/** The chart in words, for the clipboard. */
export function summariseYinpanMingli(board: YinpanBoard, params: YinpanMingliParams, lunarLabel: string) {
  const { ju, xunshou, zhifu, zhishi } = board
  return [
    `【${yinpanMingliTitle}】`,
    `命主：${params.name || '未填写'}（${nameSex(params)} · 属${getZodiacAnimal(board)}）`,
    `出生：${formatDateLine(params)}${lunarLabel && `（农历${lunarLabel}）`}`,
    `${ju.label}${describeMonthGeneral(params)}· 旬首${xunshou.name} · 值符${zhifu.star} · 值使${zhishi.men}`,
    `四柱：${listPillars(board).join(' ')}`,
  ]
}
