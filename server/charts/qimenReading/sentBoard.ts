import { Refusal } from '@server/base/answers'
import { type NinePalaces, readNinePalaces } from '@server/charts/judgement/ninePalaces'
import type { QimenBoard } from '@/charts/qimen/qimenBoard'

/** The board that a page has sent to be read. It is read as it is, never cast again. */
export interface SentBoard {
  board: QimenBoard
  palaces: NinePalaces
}

export function readSentBoard(sent: unknown): SentBoard {
  try {
    const board = sent as QimenBoard
    const palaces = readNinePalaces(board.gongs, (board.meta ?? board.mingli)!.siZhu)
    const { ri, shi } = palaces.pillars
    if (palaces.details.length === 9 && palaces.locateStem(ri) && palaces.locateStem(shi))
      return { board, palaces }
  } catch {}
  throw new Refusal('盘面不完整，请重新排盘后再解析')
}
