import { type CompetitionRound, hasOnlineAnswering, isTextWorksContest } from '@/competitions/competition'
import { competitionApi } from '@/competitions/competitionApi'
import { isTextWorkQuestion, type PaperQuestion } from '@/competitions/paper'
import { readTime } from '@/core/format'

export interface Seat {
  id: string
  roundId: string
  registrationId: string
}

/** One opening of a paper. */
export interface Sitting extends Seat {
  questions: PaperQuestion[]
  isTextWorks: boolean
  /** The works have been scored, and can only be read. */
  isLocked: boolean
  /** What was last handed in of each work, by question. */
  handedIn: Partial<Record<string, string>>
  startedAt: number
  deadline: number
}

const quizTypes = ['SINGLE_CHOICE', 'MULTI_CHOICE', 'FILL_IN', 'SCALE']

function shuffle<Item>(items: Item[]): Item[] {
  const shuffled = [...items]
  for (let last = shuffled.length - 1; last > 0; last--) {
    const other = Math.floor(Math.random() * (last + 1))
    ;[shuffled[last], shuffled[other]] = [shuffled[other], shuffled[last]]
  }
  return shuffled
}

async function fetchQuestions(roundId: string, isAllowed: (type: string) => boolean) {
  const questions = (await competitionApi.getPaper(roundId, 50)) ?? []
  if (!questions.every(({ type }) => isAllowed(type))) throw new Error('本轮答题暂未开放，请查看赛事公告')
  return questions.map((question) => ({
    ...question,
    options: question.options && shuffle(question.options),
  }))
}

/** Another account may have signed in since the paper's address was made, and could never hand it in. */
function checkRegistration(seat: Seat, registration?: { id: string } | null) {
  if (registration?.id !== seat.registrationId) throw new Error('报名信息已变化，请从赛事详情重新进入')
}

/** The written works as the server has them by now, perhaps from another phone. */
export async function fetchWorks(seat: Seat): Promise<Pick<Sitting, 'isLocked' | 'handedIn'>> {
  const { registration, answers } = await competitionApi.myResults(seat.id)
  checkRegistration(seat, registration)
  const works = answers.filter(({ roundId }) => roundId === seat.roundId)
  return {
    isLocked: works.some(({ score }) => score != null),
    handedIn: Object.fromEntries(
      works.map(({ questionId, userAnswer }) => [questionId, userAnswer?.content]),
    ),
  }
}

async function openTextWorks(seat: Seat, round?: CompetitionRound): Promise<Sitting> {
  const [start, deadline] = [round?.startAt, round?.endAt].map((time) => readTime(time)?.ms ?? 0)
  if (round?.status !== 'IN_PROGRESS' || Date.now() < start || Date.now() >= deadline)
    throw new Error('不在作品提交时间内，请返回赛事页')
  const questions = await fetchQuestions(seat.roundId, isTextWorkQuestion)
  return {
    ...seat,
    ...(await fetchWorks(seat)),
    questions,
    deadline,
    startedAt: Date.now(),
    isTextWorks: true,
  }
}

export async function openSitting(seat: Seat, minutes: number): Promise<Sitting> {
  const competition = await competitionApi.detail(seat.id)
  if (!hasOnlineAnswering(competition)) throw new Error('本赛事线上答题暂未开放，请查看赛事公告')
  if (isTextWorksContest(competition))
    return openTextWorks(
      seat,
      competition.rounds?.find(({ id }) => id === seat.roundId),
    )
  const questions = await fetchQuestions(seat.roundId, (type) => quizTypes.includes(type))
  checkRegistration(seat, await competitionApi.myRegistration(seat.id))
  const startedAt = Date.now()
  return {
    ...seat,
    questions,
    startedAt,
    deadline: startedAt + minutes * 60_000,
    isTextWorks: false,
    isLocked: false,
    handedIn: {},
  }
}

/** The server says in words alone that a paper has been handed in before. */
export const isHandedIn = (message: string) => message.includes('已交卷')

export const modeTexts = {
  quiz: {
    title: '在线答题',
    final: '交卷',
    question: '确认交卷？',
    confirm: '确认交卷',
    unanswered: '请检查后提交。',
    sending: '正在交卷评分…',
    done: '交卷成功',
  },
  works: {
    title: '作品提交',
    final: '提交作品',
    question: '确认提交作品？',
    confirm: '提交作品',
    unanswered: '空白作品将一并交给评审。',
    sending: '正在提交作品…',
    done: '作品已提交，等待评审',
  },
}
