import { path } from '@/core/server/path'
import { postJson, putJson } from '@/core/server/requestClient'
import type { Appointment } from './appointment'

export const appointmentApi = {
  /** What is sent again under the same `requestId` is booked once. */
  createAppointment: (
    fields: Pick<Appointment, 'clientName' | 'startAt' | 'service' | 'channel' | 'note'>,
    requestId: string,
  ) => postJson('/practitioner/appointments', { ...fields, requestId }),

  updateAppointment: (id: string, fields: Pick<Appointment, 'status' | 'note'>) =>
    putJson(path`/practitioner/appointments/${id}`, fields),
}
