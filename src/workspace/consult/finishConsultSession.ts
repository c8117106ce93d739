import type { Appointment } from '@/workspace/appointments/appointment'
import { appointmentApi } from '@/workspace/appointments/appointmentApi'
import { ledgerApi } from '@/workspace/ledger/ledgerApi'

/**
 * May be done again after any failure, also from another device and with another fee or none: an appointment's income is
 * booked under one key, and before the appointment ends, as nobody can finish it once more afterwards.
 */
export async function finishConsultSession(
  { id, clientName, service, note: preparation }: Appointment,
  { note, amount, payMethod }: { note: string; amount: number; payMethod: string },
): Promise<void> {
  const requestId = `consult-${id}`
  if (amount)
    await ledgerApi.addLedgerEntry(
      { clientName, service, amount, payMethod, note: '咨询现场完结' },
      requestId,
    )
  else await ledgerApi.deleteLedgerEntry(requestId)
  await appointmentApi.updateAppointment(id, { status: 'done', note: note || preparation || undefined })
}
