import { fellows } from '@server/base/fellows'
import { readerId } from '@server/base/people'
import { seededRandom } from '@server/base/seededRandom'
import type { Registration } from '../registrations'
import { plannedCourses } from './courses'
import { schedule } from './schedule'

const ofReader: Record<string, Registration['status']> = {
  9827: 'REGISTERED',
  9829: 'REGISTERED',
  9831: 'SIGNED_IN',
  9822: 'CANCELLED',
}

/** Who holds the seats of a seeded course or event. */
export const pickFellows = (id: string, count: number) =>
  Array.from({ length: count }, (_, place) => fellows[(Number(id) * 3 + place * 7) % fellows.length].id)

export const makeFirstRegistrations = () =>
  plannedCourses.flatMap((planned) => {
    const start = Date.parse(schedule(planned).startTime)
    const draw = seededRandom(planned.id)
    const hex = () => (0x1000 + draw(0xefff)).toString(16)
    const [taken] = planned.seats
    // Of a course that is over, all but the last have come.
    const seats = pickFellows(planned.id, taken).map((userId, place): [string, Registration['status']] => [
      userId,
      planned.when[0] < 0 && place < taken - 1 ? 'SIGNED_IN' : 'REGISTERED',
    ])
    if (ofReader[planned.id]) seats.push([readerId, ofReader[planned.id]])

    return seats.map(
      ([userId, status], place): Registration => ({
        id: `${hex()}${hex()}-${hex()}-${planned.id}`,
        courseId: planned.id,
        userId,
        status,
        qrCode: `modeng-course:${hex()}${hex()}${hex()}${hex()}`,
        verifyCode: String(99_999 + draw(900_000)),
        signedAt: status === 'SIGNED_IN' ? new Date(start - draw(25) * 60_000).toISOString() : null,
        createdAt: new Date(Math.min(start, Date.now()) - (seats.length - place) * 26_000_000).toISOString(),
      }),
    )
  })
