import { keepShared } from '@server/base/records'
import type { Station } from '@server/business/partners/stations'
import { boards, listPinnable, slotsOfBoard } from './boards'

export interface Pin {
  id: string
  stationId: string
  board: string
  slotIndex: number
  contentType: string
  contentId: string
}

const pins = keepShared<Pin>()

const toPin = (pin: Omit<Pin, 'id'>): Pin => ({
  ...pin,
  id: `${pin.stationId}:${pin.board}:${pin.slotIndex}`,
})

/** Station, board, and which of all that may stand there. */
const firstPins: [string, string, number[]][] = [
  ['9001', 'home', [0, 1, 4, 2]],
  ['9001', 'course', [1, 2, 4]],
  ['9001', 'mall', [2, 3]],
  ['9001', 'ebook', [1, 2, 3]],
  ['9002', 'home', [8, 9, 12]],
]

pins.sow(() =>
  firstPins.flatMap(([stationId, board, places]) => {
    const things = listPinnable(board)
    return places
      .flatMap((place) => things[place] ?? [])
      .map(({ id: contentId, contentType }, slotIndex) =>
        toPin({ stationId, board, slotIndex, contentType, contentId }),
      )
  }),
)

/** A slot whose content is no longer public, such as a live that has ended, is empty. */
export function listSlots(station: Station, board: string) {
  const own = pins.records.filter((pin) => pin.stationId === station.id && pin.board === board)
  const things = own.length ? listPinnable(board) : []
  return Array.from({ length: slotsOfBoard }, (_, slotIndex) => {
    const pin = own.find((one) => one.slotIndex === slotIndex)
    const content = things.find(
      ({ id, contentType }) => id === pin?.contentId && contentType === pin.contentType,
    )
    return { slotIndex, content: content ?? null }
  })
}

export const listBoards = (station: Station) =>
  boards.map((board) => ({ ...board, slots: listSlots(station, board.board) }))

export function replacePins(
  { id: stationId }: Station,
  board: string,
  filled: Pick<Pin, 'slotIndex' | 'contentType' | 'contentId'>[],
): void {
  pins.remove((pin) => pin.stationId === stationId && pin.board === board)
  pins.records.push(...filled.map((slot) => toPin({ ...slot, stationId, board })))
}
