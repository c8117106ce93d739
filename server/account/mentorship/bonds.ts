import { sumCredits } from '@server/account/growth/deeds'
import { Refusal } from '@server/base/answers'
import { fellows } from '@server/base/fellows'
import * as people from '@server/base/people'
import { addPersonalData } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'

export interface Bond {
  mentorId: string
  discipleId: string
  pledge: string
  since: string
  graduatedAt?: string
  /** Earned before the records of the stand-in begin. */
  oldPoints: number
}

/** Each master with the points that their disciples have brought so far. The first of three or more has graduated. */
const firstSchools: [mentorId: string, points: number[]][] = [
  [people.classicistId, [1260, 840, 615, 390, 120]],
  [people.practitionerId, [980, 720, 455, 210]],
  [people.calligrapherId, [760, 530, 185]],
  [people.physicianId, [540, 275]],
  [people.geomancerId, [430]],
  [people.readerId, [95, 40]],
]

function seedBonds(): Bond[] {
  const free = [...fellows]
  const seeded = firstSchools.flatMap(([mentorId, points]) =>
    free.splice(0, points.length).map(({ id }, index) => ({
      mentorId,
      discipleId: id,
      pledge: '',
      since: daysAgo(200 - index * 35),
      graduatedAt: !index && points.length > 2 ? daysAgo(30) : undefined,
      oldPoints: points[index],
    })),
  )
  const own = { mentorId: people.classicistId, discipleId: people.readerId, pledge: '愿承师教，勤学不辍' }
  return [...seeded, { ...own, since: daysAgo(46), oldPoints: 0 }]
}

export const bonds = keep(seedBonds)

/** The master behind each token. An invitation may be accepted by many. */
export const invitations = keep(() => new Map([['lunyu-zhou-shenzhi', people.classicistId]]))

addPersonalData('learning', 'mentorships', {
  read: (userId) =>
    bonds.records.filter(({ discipleId }) => discipleId === userId).map(({ mentorId, ...own }) => own),
  erase(userId) {
    bonds.records = bonds.records.filter(
      ({ mentorId, discipleId }) => ![mentorId, discipleId].includes(userId),
    )
    invitations.records = new Map([...invitations.records].filter(([, mentorId]) => mentorId !== userId))
  },
})

/** The bond to one's present master. */
export const findBond = (userId: string) =>
  bonds.records.find(({ discipleId, graduatedAt }) => discipleId === userId && !graduatedAt)

export const listDisciples = (userId: string) => bonds.records.filter(({ mentorId }) => mentorId === userId)

/** A master gets a point for each credit that the disciple earns while the bond lasts. */
export const countPoints = ({ discipleId, since, graduatedAt, oldPoints }: Bond) =>
  oldPoints + sumCredits(discipleId, since, graduatedAt)

export const sumPoints = (list: Bond[]) => list.reduce((sum, bond) => sum + countPoints(bond), 0)

export function needInviter(token: string): string {
  const mentorId = invitations.records.get(token)
  if (!mentorId) throw new Refusal('邀请不存在或已失效', 404, 404)
  return mentorId
}

/** Whether one is the other's master, or the master of their master, and so on. */
export function isAbove(oneId: string, otherId: string): boolean {
  const mentorId = findBond(otherId)?.mentorId
  return mentorId !== undefined && (mentorId === oneId || isAbove(oneId, mentorId))
}
