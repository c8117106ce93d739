import { keep } from '@server/base/records'

/** The ids of the courses, goods and live rooms that each circle shows. */
export const shelves = keep(
  (): Partial<Record<string, string[]>> => ({
    101: ['1001', '5007', '6003'],
    102: ['1013'],
    103: ['1002', '1010', '1012', '5006'],
    104: ['1008', '5009', '5012', '6006'],
    105: ['1006', '5001', '5002', '5003', '5004'],
    106: ['1003', '5005', '5010', '5011', '6004'],
    107: ['1007', '5013', '5014', '5015', '6002', '6008'],
    108: ['1004', '1014', '6007'],
    109: ['1005', '1015', '6001'],
    111: ['1011'],
    112: ['1016'],
  }),
)

/** For a list that a query may narrow to one circle; without a circle, everything passes. */
export const isOnShelf = (circleId: string | undefined, id: string): boolean =>
  !circleId || Boolean(shelves.records[circleId]?.includes(id))
