import { readerId } from '@server/base/accounts'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'

interface Participation {
  userId: string
  termName: string
  year: number
  createdAt: string
}

/** The earliest first. */
export const participations = keep((): Participation[] =>
  Object.entries({ 白露: '09-07', 秋分: '09-23', 霜降: '10-23' }).map(([termName, day]) => ({
    userId: readerId,
    termName,
    year: 2025,
    createdAt: `2025-${day}T11:30:00.000Z`,
  })),
)
addPersonalData('learning', 'solarTermRituals', ownRecords(participations))

export const listParticipations = (id: string) => participations.records.filter(({ userId }) => userId === id)

/** A term that is kept again in another year adds nothing to the collection. */
export const listFirstParticipations = (userId: string) =>
  listParticipations(userId).filter(
    (one, _index, all) => all.find(({ termName }) => termName === one.termName) === one,
  )
