import { type Account, findAccount, readerId } from '@server/base/accounts'
import { fellows } from '@server/base/fellows'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import type { InvitationRecord } from '@/account/activity/invitationApi'

/** Who has signed up by whose link, the newest first. `userId` is the one who invited. */
const invitations = keep(() =>
  [6, 24, 31, 52].map((days, index) => ({
    id: `invitation-${index + 1}`,
    userId: readerId,
    inviteeId: fellows[20 + index].id,
    registeredAt: daysAgo(days),
  })),
)
addPersonalData('profile', 'invitations', ownRecords(invitations, ['inviteeId']))

const listeners: ((userId: string, referrerCode: string) => void)[] = []

/** Tells of everybody who signs up after following a link, whoever's it is. */
export const onReferredSignUp = (listener: (typeof listeners)[number]): void => void listeners.push(listener)

/** A code that names nobody does not hinder the signing up. */
export function recordInvitation(invitee: Account, referrerCode = ''): void {
  if (referrerCode) for (const listener of listeners) listener(invitee.id, referrerCode)
  if (!findAccount(referrerCode)) return
  invitations.records.unshift({
    id: crypto.randomUUID(),
    userId: referrerCode,
    inviteeId: invitee.id,
    registeredAt: invitee.createdAt,
  })
}

export const listInvitations = (inviterId: string): InvitationRecord[] =>
  invitations.records
    .filter(({ userId }) => userId === inviterId)
    .map(({ id, inviteeId, registeredAt }) => {
      const invitee = findAccount(inviteeId)
      const [initial = ''] = invitee?.nickname.trim() ?? ''
      return { id, maskedName: `${initial}**`, registeredAt, status: invitee ? 'REGISTERED' : 'DELETED' }
    })
