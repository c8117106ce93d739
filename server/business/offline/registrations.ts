import { describePerson } from '@server/base/accounts'
import { toBeijingTime } from '@server/base/beijingTime'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import { isHeld, type Seat } from './gathering'
import { makeFirstRegistrations } from './seeds/registrations'

export interface Registration extends Seat {
  courseId: string
  /** Six digits, unique within the course. */
  verifyCode: string
  signedAt: string | null
}

export const registrations = keep(makeFirstRegistrations)
addPersonalData('learning', 'stationRegistrations', ownRecords(registrations, ['qrCode', 'verifyCode']))

/** The cancelled ones too. */
export const listRegistrations = (courseId: string) =>
  registrations.records.filter((registration) => registration.courseId === courseId)

export const countSeats = (courseId: string) => listRegistrations(courseId).filter(isHeld).length

export const findSeat = (courseId: string, userId: string) =>
  listRegistrations(courseId).find((registration) => registration.userId === userId && isHeld(registration))

function drawVerifyCode(courseId: string): string {
  const code = String(100_000 + (crypto.getRandomValues(new Uint32Array(1))[0] % 900_000))
  const isTaken = listRegistrations(courseId).some(({ verifyCode }) => verifyCode === code)
  return isTaken ? drawVerifyCode(courseId) : code
}

export function issueTicket(courseId: string, userId: string): Registration {
  const registration: Registration = {
    id: crypto.randomUUID(),
    courseId,
    userId,
    status: 'REGISTERED',
    qrCode: `modeng-course:${crypto.randomUUID()}`,
    verifyCode: drawVerifyCode(courseId),
    signedAt: null,
    createdAt: daysAgo(0),
  }
  registrations.records.push(registration)
  return registration
}

export const describeRegistration = (registration: Registration) => ({
  ...registration,
  createdAt: toBeijingTime(registration.createdAt),
  signedAt: registration.signedAt && toBeijingTime(registration.signedAt),
  user: { nickname: describePerson(registration.userId).nickname },
})
