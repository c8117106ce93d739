import { keep } from '@server/base/records'

/** The ids of the goods that each circle shows. */
export const shelves = keep(
  (): Partial<Record<string, string[]>> => ({
    101: ['5007'],
    103: ['5006'],
    104: ['5009', '5012'],
    105: ['5001', '5002', '5003', '5004'],
    106: ['5005', '5010', '5011'],
    107: ['5013', '5014', '5015'],
  }),
)

/** For a list that a query may narrow to one circle; without a circle, everything passes. */
export const isOnShelf = (circleId: string | undefined, id: string): boolean =>
  !circleId || Boolean(shelves.records[circleId]?.includes(id))
