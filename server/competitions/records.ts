import type { Competition } from '@/competitions/competition'
import type { Answer } from '@/competitions/paper'
import type { Question } from './papers/question'

/** A competition as it is kept. How it stands is read from the clock. */
export interface Contest
  extends Omit<Competition, 'status' | 'rounds' | '_count' | 'isInviteOnly' | 'finishedAt'> {
  publishedAt: string
  registrationDeadline: string
  /** Nobody registers without it. */
  inviteCode?: string
  /** In their order, and without the registration. */
  rounds: Round[]
}

export interface Round {
  id: string
  type: 'PRELIMINARY' | 'SEMIFINAL' | 'FINAL'
  title: string
  description?: string
  startAt: string
  endAt: string
  duration?: number
  /** The best so many advance when the round ends. */
  passCount?: number
  /** In place of that: whoever has this score has passed, at once. */
  passMark?: number
  paper?: Question[]
  /** Of a round that is held in person. Its station's owner checks the passes. */
  event?: { title: string; ownerId: string; location: string }
}

export interface Registration {
  id: string
  competitionId: string
  userId: string
  createdAt: string
  inviterId?: string
  inviteCode?: string
}

export interface GivenAnswer {
  answer: Answer
  duration: number
  score?: number
  isCorrect?: boolean
  comment?: string
}

/** One person's paper of one round. */
export interface HandIn {
  id: string
  userId: string
  roundId: string
  /** In the order of the paper. */
  answers: GivenAnswer[]
}
