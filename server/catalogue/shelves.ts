import { keep } from '@server/base/records'

/** The ids of the goods and live rooms that each circle shows. */
export const shelves = keep(
  (): Partial<Record<string, string[]>> => ({
    101: ['5007', '6003'],
    103: ['5006'],
    104: ['5009', '5012', '6006'],
    105: ['5001', '5002', '5003', '5004'],
    106: ['5005', '5010', '5011', '6004'],
    107: ['5013', '5014', '5015', '6002', '6008'],
    108: ['6007'],
    109: ['6001'],
  }),
)

/** For a list that a query may narrow to one circle; without a circle, everything passes. */
export const isOnShelf = (circleId: string | undefined, id: string): boolean =>
  !circleId || Boolean(shelves.records[circleId]?.includes(id))
