import { path } from '@/core/server/path'
import { postJson, putJson } from '@/core/server/requestClient'
import type { Appointment } from './appointment'

export const appointmentApi = {
  createAppointment: (fields: Pick<Appointment, 'clientName' | 'startAt' | 'service' | 'channel' | 'note'>) =>
    postJson('/practitioner/appointments', fields),

  updateAppointment: (id: string, fields: Pick<Appointment, 'status' | 'note'>) =>
    putJson(path`/practitioner/appointments/${id}`, fields),
}
