import { Refusal } from '@server/base/answers'
import type { StemBranch } from '@/charts/calendar/stemsBranches'
import type { QimenBoard, QimenPillars } from '@/charts/qimen/qimenBoard'
import { type QimenPalaceCell, toPalaceCells } from '@/charts/qimen/qimenCells'
import { showStem } from '@/charts/qimen/qimenMarks'

/** The board that a page has sent to be read. It is read as it is, never cast again. */
export interface SentBoard {
  board: QimenBoard
  cells: QimenPalaceCell[]
  pillars: QimenPillars
}

export function readSentBoard(sent: unknown): SentBoard {
  try {
    const board = sent as QimenBoard
    const cells = toPalaceCells(board)
    const pillars = (board.meta ?? board.mingli)!.siZhu
    const read = { board, cells, pillars }
    if (cells.length === 9 && findStem(read, pillars.ri) && findStem(read, pillars.shi)) return read
  } catch {}
  throw new Refusal('盘面不完整，请重新排盘后再解析')
}

/** Where a pillar's stem stands on the heaven plate. The centre of a turning plate has no spirit: its stem rides with 天芮. */
export function findStem(sent: SentBoard, pillar: StemBranch): QimenPalaceCell | undefined {
  const cell = sent.cells.find(({ tianGan }) => tianGan === showStem(pillar))
  return cell && !cell.bashen ? findSign(sent, '天芮') : cell
}

/** Where a door, star or spirit stands. */
export const findSign = ({ cells }: SentBoard, sign: string) =>
  cells.find(({ bamen, jiuxing, bashen }) => [bamen, jiuxing, bashen].includes(sign))
