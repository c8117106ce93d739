import { Refusal } from '@server/base/answers'
import { toBeijingDate } from '@server/base/beijingTime'
import { addPersonalData, recordsAboutOthers } from '@server/base/personalData'
import { keep } from '@server/base/records'
import { type CrmReminder, crmReminderKinds } from '@/workspace/clients/client'
import { listClients } from './clients'
import { listOccasions } from './occasions'

/** Reminders follow from the clients' records; only what has been done about one is kept. */
interface Handling {
  id: string
  userId: string
  clientId: string
  aiDraft?: string
  isDone?: boolean
}

export const handlings = keep((): Handling[] => [])
addPersonalData('notes', 'clientReminders', recordsAboutOthers(handlings))

const findHandling = (id: string) => handlings.records.find((one) => one.id === id)

/** Those nearest to today first. */
export function listReminders(userId: string) {
  const distance = ({ due }: { due: Date }) => Math.abs(due.getTime() - Date.now())
  return listOccasions(listClients(userId))
    .sort((one, other) => distance(one) - distance(other))
    .map((occasion) => {
      const id = [occasion.client.id, occasion.kind, toBeijingDate(occasion.due)].join('-')
      const { aiDraft, isDone = false } = findHandling(id) ?? {}
      return { ...occasion, id, aiDraft, isDone }
    })
}
type Reminder = ReturnType<typeof listReminders>[number]

export const listPendingReminders = (userId: string) => listReminders(userId).filter(({ isDone }) => !isDone)

export const describeReminder = ({ id, kind, client, due, aiDraft }: Reminder): CrmReminder => ({
  id,
  kind,
  kindLabel: crmReminderKinds[kind],
  clientName: client.name,
  dueAt: due.toISOString(),
  aiDraft,
})

/** As the home of the workspace shows them. */
export const listDueReminders = (userId: string) =>
  listPendingReminders(userId).map(({ id, kind, client, aiDraft, hint }) => ({
    id,
    kind,
    clientId: client.id,
    client: { name: client.name },
    aiDraft: aiDraft ?? hint,
  }))

function handle(userId: string, id: string, change: (reminder: Reminder) => Partial<Handling>): Handling {
  const reminder = listReminders(userId).find((one) => one.id === id)
  if (!reminder) throw new Refusal('提醒不存在或已过期', 404, 404)
  if (!findHandling(id)) handlings.records.push({ id, userId, clientId: reminder.client.id })
  return Object.assign(findHandling(id)!, change(reminder))
}

export const draftReminder = (userId: string, id: string) =>
  handle(userId, id, ({ letter }) => ({ aiDraft: letter })).aiDraft

export const completeReminder = (userId: string, id: string): void =>
  void handle(userId, id, () => ({ isDone: true }))
