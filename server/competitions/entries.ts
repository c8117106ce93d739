import { Refusal } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import { firstHandIns, firstRegistrations } from './firstEntries'
import { listAdvanced } from './ranking'
import type { Contest, Round } from './records'

export const registrations = keep(firstRegistrations)
export const handIns = keep(firstHandIns)

addPersonalData('learning', 'competitionRegistrations', ownRecords(registrations))
addPersonalData('learning', 'competitionPapers', ownRecords(handIns))

export const listRegistrations = ({ id }: Contest) =>
  registrations.records.filter(({ competitionId }) => competitionId === id)

export const findRegistration = (contest: Contest, userId: string) =>
  listRegistrations(contest).find((one) => one.userId === userId)

export function needRegistration(contest: Contest, userId: string) {
  const registration = findRegistration(contest, userId)
  if (!registration) throw new Refusal('你未参加该赛事')
  return registration
}

export const findHandIn = ({ id }: Round, userId: string) =>
  handIns.records.find((one) => one.roundId === id && one.userId === userId)

/** The first round is open to all who have registered, a later one to those who have passed the one before. */
export function needAdmission(contest: Contest, round: Round, userId: string) {
  const registration = needRegistration(contest, userId)
  const isAdmitted =
    round === contest.rounds[0] || listAdvanced(contest, round, handIns.records).includes(userId)
  if (!isAdmitted) throw new Refusal('你尚未取得本轮的参赛资格', 403, 403)
  return registration
}
