import { type Review, waitForReview } from '@server/base/later'
import type { Target } from '@server/base/notify'
import { addPersonalData } from '@server/base/personalData'
import { daysAgo, keepShared, newestFirst } from '@server/base/records'

/** The platform's review of something that its author has opened to everybody. */
export interface Audit extends Target {
  id: string
  userId: string
  finalStatus: 'PENDING' | 'APPROVED' | 'REJECTED'
  rejectReason?: string
  createdAt: string
}

export const audits = keepShared<Audit>()

export const listAudits = (userId: string) =>
  audits.records.filter((one) => one.userId === userId).sort(newestFirst)

/** A review that its author can follow in 发布审核. Handed in again, it takes the place of the former. */
export function waitForAudit(review: Review & Target): void {
  const { id, userId, targetType, targetId } = review
  const audit: Audit = { id, userId, targetType, targetId, finalStatus: 'PENDING', createdAt: daysAgo(0) }
  audits.remove((former) => former.id === id)
  audits.records.push(audit)
  waitForReview({
    ...review,
    approve() {
      review.approve()
      audit.finalStatus = 'APPROVED'
    },
    refuse(rejectReason) {
      review.refuse(rejectReason)
      Object.assign(audit, { finalStatus: 'REJECTED', rejectReason })
    },
  })
}

addPersonalData('posts', 'audits', {
  read: (userId) => listAudits(userId).map(({ rejectReason, ...audit }) => audit),
  erase: (userId) => audits.remove((audit) => audit.userId === userId),
})
