import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import { findOwnerId } from '@server/circles/browse/memberships'
import { firstQuestions } from '@server/circles/consultation/firstQuestions'
import type { Question } from '@server/circles/consultation/questionRecord'
import { listAnsweredQuestions } from '@server/circles/consultation/questions'
import { firstEntries } from './firstKnowledge'
import type { Knowledge } from './knowledgeRecord'

/** The title and the answer: what the asker has told of themselves stays out. */
const toCandidate = (
  { id, circleId, answererId, title, answer }: Question,
  createdAt: string,
): Knowledge => ({
  id: `qa-${id}`,
  circleId,
  authorId: answererId,
  status: 'WAITING',
  sourceType: 'expert_qa',
  content: `${title}\n${answer}`,
  questionId: id,
  createdAt,
})

/** Two owners have a candidate waiting from the start. */
const firstCandidates = () =>
  ['101', '103'].flatMap((circleId) => {
    const question = firstQuestions().find((one) => one.circleId === circleId && one.isPublic && one.answer)
    return question ? toCandidate(question, daysAgo(1)) : []
  })

export const knowledge = keep(() => [...firstCandidates(), ...firstEntries()])

const timeOf = ({ addedAt, createdAt }: Knowledge) => addedAt ?? createdAt

/** The newest first. */
export const listKnowledge = (circleId: string, status: Knowledge['status']) =>
  knowledge.records
    .filter((one) => one.circleId === circleId && one.status === status)
    .sort((one, other) => timeOf(other).localeCompare(timeOf(one)))

/** From the owner's public answers of the last 30 days, each once. Answers how many are new. */
export function extractCandidates(circleId: string): number {
  const fresh = listAnsweredQuestions(circleId, findOwnerId(circleId))
    .filter(({ isPublic, answeredAt }) => isPublic && answeredAt >= daysAgo(30))
    .filter(({ id }) => !knowledge.records.some(({ questionId }) => questionId === id))
  knowledge.records.unshift(...fresh.map((question) => toCandidate(question, daysAgo(0))))
  return fresh.length
}

addPersonalData('posts', 'circleKnowledge', ownRecords(knowledge))
