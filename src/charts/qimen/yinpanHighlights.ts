import { palacesOfBranch } from './palaces'
import { showStem } from './qimenMarks'
import { getVoidText, palacesOfStem, toYinpanBoardPalaces, type YinpanBoard } from './yinpanBoard'

export interface Highlight {
  /** The same on every board, so that a choice outlasts a step of the ju. */
  key: string
  label: string
  palaces: number[]
}

/** What a reader looks for first, and where it stands on this board. */
export function listHighlights(chart: YinpanBoard): Highlight[] {
  const { sizhu, zhifu, zhishi, maXing } = chart
  const board = toYinpanBoardPalaces(chart)
  const voids = getVoidText(chart)
  const highlight = (key: string, sign: string, palaces: number[]) => ({ key, label: key + sign, palaces })
  return [
    highlight('日干', sizhu.day.gan, palacesOfStem(board, showStem(sizhu.day))),
    highlight('时干', sizhu.hour.gan, palacesOfStem(board, showStem(sizhu.hour))),
    highlight('值符', '', [zhifu.palace]),
    highlight('值使', '', [zhishi.palace]),
    highlight('马星', maXing, palacesOfBranch(maXing)),
    highlight('空亡', voids, [...voids].flatMap(palacesOfBranch)),
  ]
}
