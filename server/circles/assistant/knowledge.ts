import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import { firstEntries } from './firstKnowledge'
import type { Knowledge } from './knowledgeRecord'

export const knowledge = keep(firstEntries)

const timeOf = ({ addedAt, createdAt }: Knowledge) => addedAt ?? createdAt

/** The newest first. */
export const listKnowledge = (circleId: string, status: Knowledge['status']) =>
  knowledge.records
    .filter((one) => one.circleId === circleId && one.status === status)
    .sort((one, other) => timeOf(other).localeCompare(timeOf(one)))

addPersonalData('posts', 'circleKnowledge', ownRecords(knowledge))
