import { toQuery } from '@/core/server/path'
import { getRecord } from '@/core/server/requestClient'
import { toList } from '@/core/server/sent'
import { toAppointment } from '@/workspace/appointments/appointment'
import type { WorkspaceHome } from './home'

/** For the day and the month in which this device is. */
export async function getPractitionerHome(): Promise<WorkspaceHome> {
  const now = new Date()
  const startOf = (day: number) => new Date(now.getFullYear(), now.getMonth(), day).toISOString()
  const filters = {
    dayStart: startOf(now.getDate()),
    dayEnd: startOf(now.getDate() + 1),
    monthStart: startOf(1),
  }
  const home = await getRecord<Partial<WorkspaceHome>>(`/practitioner/home?${toQuery(filters)}`)
  return {
    stats: home.stats ?? [],
    appointments: toList(home.appointments).map(toAppointment),
    unfinished: toList(home.unfinished).map(toAppointment),
    upcoming: toList(home.upcoming).map(toAppointment),
    reminders: home.reminders ?? [],
    recentReports: home.recentReports ?? [],
    pro: home.pro,
  }
}
