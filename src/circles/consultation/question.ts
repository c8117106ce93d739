import { readTime } from '@/core/format'
import { type Sent, type SentNumber, type SentPerson, toId, toList, toNumber } from '@/core/server/sent'

export interface ConsultParty {
  id: string
  nickname: string
  avatar: string
}

export interface ConsultQuestion {
  id: string
  circleId: string
  askerId: string
  answererId: string
  /** Title and description in one text: see `splitQuestionTitle`. */
  question: string
  images: string[]
  priceCoin: number
  peekPriceCoin: number
  /** Of the price, what was paid in coins that the platform had given: they bring the expert nothing. */
  givenCoin: number
  isPublic: boolean
  /** "PENDING", "ANSWERED" or "REFUNDED". Any other is closed, and nobody has confirmed its refund. */
  status: string
  /** Of a declined question: the expert's reason. */
  answer: string | null
  /** The answer is withheld until this viewer has paid for a peek. */
  answerLocked: boolean
  answeredAt: string | null
  peekCount: number
  createdAt: string
  /** When it is refunded without an answer; empty when the server does not tell. */
  expiresAt: string
  asker?: ConsultParty
  answerer?: ConsultParty
  circle?: { id: string; name: string }
}

type Counts = 'priceCoin' | 'peekPriceCoin' | 'givenCoin' | 'peekCount'
type Others = 'asker' | 'answerer' | 'circle'
export type SentQuestion = Sent<
  Omit<ConsultQuestion, Counts | Others> & Record<Counts, SentNumber> & Record<Others, SentPerson>
>

const toConsultParty = (user?: SentPerson | null): ConsultParty | undefined =>
  user ? { id: toId(user.id), nickname: user.nickname ?? '', avatar: user.avatar ?? '' } : undefined

export function toConsultQuestion(sent?: SentQuestion | null): ConsultQuestion {
  const { asker, answerer, circle, ...raw } = sent ?? {}
  return {
    id: toId(raw.id),
    circleId: toId(raw.circleId || circle?.id),
    askerId: toId(raw.askerId || asker?.id),
    answererId: toId(raw.answererId || answerer?.id),
    question: raw.question ?? '',
    images: toList(raw.images),
    priceCoin: toNumber(raw.priceCoin),
    peekPriceCoin: toNumber(raw.peekPriceCoin),
    givenCoin: toNumber(raw.givenCoin),
    isPublic: raw.isPublic !== false,
    status: raw.status || 'PENDING',
    answer: raw.answer ?? null,
    answerLocked: Boolean(raw.answerLocked),
    answeredAt: raw.answeredAt ?? null,
    peekCount: toNumber(raw.peekCount),
    createdAt: raw.createdAt ?? '',
    expiresAt: raw.expiresAt ?? '',
    asker: toConsultParty(asker),
    answerer: toConsultParty(answerer),
    circle: circle ? { id: toId(circle.id), name: circle.name ?? '' } : undefined,
  }
}

/** The server keeps a question as "【title】description". */
export function splitQuestionTitle(text = ''): { title: string; body: string } {
  const [, title = '', body = text] = /^【([^】]*)】(.*)$/s.exec(text) ?? []
  return { title, body }
}

/** The title travels in these brackets, so its own must be others. */
export const toSafeTitle = (title: string) => title.replaceAll('【', '〔').replaceAll('】', '〕')

/** What stands for a question in a list. */
export function headlineOf({ question }: ConsultQuestion): string {
  const { title, body } = splitQuestionTitle(question)
  return title || body
}

export const answererNameOf = ({ answerer }: ConsultQuestion) => answerer?.nickname || '达人'
export const askerNameOf = ({ asker }: ConsultQuestion) => asker?.nickname || '提问者'

const badges: Partial<Record<string, { label: string; tone?: string }>> = {
  PENDING: { label: '待回答', tone: 'warning' },
  ANSWERED: { label: '已回答', tone: 'success' },
  REFUNDED: { label: '已退款' },
}

export const questionStatusBadge = (status: string) =>
  badges[status] ?? { label: '退款待核实', tone: 'danger' }

/** What every asker is promised. An expert may allow themselves less. */
export const questionAnswerWindowHours = 48

const hour = 3_600_000

/** An hour that has begun counts. */
export function remainingAnswerHours({
  createdAt,
  expiresAt,
}: Pick<ConsultQuestion, 'createdAt' | 'expiresAt'>): number {
  const asked = readTime(createdAt)?.ms
  if (asked === undefined) return 0
  const end = readTime(expiresAt)?.ms ?? asked + questionAnswerWindowHours * hour
  return Math.max(0, Math.ceil((end - Math.max(Date.now(), asked)) / hour))
}
