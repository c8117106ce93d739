import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { beijingHour, beijingMidnight, toBeijingDate } from '@server/base/beijingTime'
import { calls } from '@server/circles/consultation/calls'
import { listQuestions } from '@server/circles/consultation/questions'
import { listAppointments } from '@server/workspace/appointments/appointments'
import { countCases, listCases } from '@server/workspace/cases/cases'
import { countClients, listClients } from '@server/workspace/clients/clients'
import { listDueReminders } from '@server/workspace/clients/reminders'
import { sumIncomeSince } from '@server/workspace/ledger/income'
import { readBrand } from '@server/workspace/practitioner/brands'
import { describeStanding } from '@server/workspace/practitioner/pro'
import { listReports, summarizeReport } from '@server/workspace/reports/reports'
import { Hono } from 'hono'
import { isUnderWay } from '@/circles/consultation/call'
import { formatBill } from '@/core/format'
import { type Appointment, isOver } from '@/workspace/appointments/appointment'
import type { WorkspaceHome } from '@/workspace/desk/home'
import type { PractitionerProfile } from '@/workspace/practitioner/practitioner'

const day = 86_400_000
const recentReportCount = 5
/** An appointment to which nobody came cannot be cancelled, and is not to stay on the desk for ever. */
const daysToFinish = 7

export const routes = new Hono()

const isOpen = (one: Appointment) => !isOver(one)

const readDate = (sent = '', otherwise: number) => new Date(Date.parse(sent) || otherwise)

routes.get('/practitioner/home', (c) => {
  const userId = needUser(c).id
  // The device says where its day and its month begin.
  const query = c.req.query()
  const dayStart = readDate(query.dayStart, beijingHour(0, 0))
  const monthStart = readDate(
    query.monthStart,
    beijingMidnight(`${toBeijingDate(dayStart.getTime()).slice(0, 7)}-01`),
  )
  const dayEnd = readDate(query.dayEnd, dayStart.getTime() + day)
  const appointments = listAppointments(userId, dayStart, dayEnd)
  // As many as the list holds that they open.
  const waiting = [
    ...listQuestions().filter(({ answererId, status }) => answererId === userId && status === 'PENDING'),
    ...calls.records.filter((call) => call.expertId === userId && isUnderWay(call)),
  ]
  const income = sumIncomeSince(userId, monthStart.toISOString())

  const home: WorkspaceHome = {
    stats: [
      { key: 'today', label: '今日预约', value: appointments.length },
      { key: 'pending', label: '待回答', value: waiting.length },
      { key: 'income', label: '本月收入', value: formatBill(income) },
    ],
    appointments,
    unfinished: listAppointments(userId, new Date(dayStart.getTime() - daysToFinish * day), dayStart).filter(
      isOpen,
    ),
    upcoming: listAppointments(userId, dayEnd).filter(isOpen),
    reminders: listDueReminders(userId),
    recentReports: listReports(userId).slice(0, recentReportCount).map(summarizeReport),
    pro: describeStanding(userId),
  }
  return c.json(success(home))
})

/** Since the earliest thing that they have written down here. A case may be older than the account. */
function countDaysOfPractice(userId: string): number {
  const [began] = [
    ...listCases(userId).map(({ occurredAt }) => occurredAt),
    ...listClients(userId).map(({ createdAt }) => createdAt),
    ...listReports(userId).map(({ updatedAt }) => updatedAt),
  ].sort()
  return began ? Math.max(0, Math.floor((Date.now() - Date.parse(began)) / day) + 1) : 0
}

routes.get('/practitioner/profile', (c) => {
  const { id, nickname } = needUser(c)
  const profile: PractitionerProfile = {
    name: nickname,
    brand: readBrand(id),
    stats: {
      clientCount: countClients(id),
      reportCount: listReports(id).length,
      caseCount: countCases(id),
      joinDays: countDaysOfPractice(id),
    },
    pro: describeStanding(id),
  }
  return c.json(success(profile))
})
