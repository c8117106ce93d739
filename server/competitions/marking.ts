import { readText, readTexts } from '@server/base/readBody'
import { simplify } from '@server/classics/script'
import type { Answer } from '@/competitions/paper'
import type { Question } from './papers/question'
import type { GivenAnswer, HandIn, Round } from './records'

/** Every paper is worth a hundred. */
export const listQuestions = ({ id, paper = [] }: Round) =>
  paper.map((question, index) => ({ ...question, id: `${id}-q${index + 1}`, score: 100 / paper.length }))

type Worth = Question & { score: number }

/** Only the field that the question's type has. */
export function readAnswer({ type }: Question, sent: unknown): Answer {
  const { selectedKey, selectedKeys, text, content } = Object(sent) as Record<string, unknown>
  if (type === 'SINGLE_CHOICE') return { selectedKey: readText(selectedKey) }
  if (type === 'MULTI_CHOICE') return { selectedKeys: [...new Set(readTexts(selectedKeys))].sort() }
  if (type === 'FILL_IN') return { text: readText(text).slice(0, 200) }
  return { content: typeof content === 'string' ? content : '' }
}

function isRight({ answer: right }: Question, { selectedKey, selectedKeys, text }: Answer): boolean {
  if (right.correctKey) return selectedKey === right.correctKey
  if (right.correctKeys) return selectedKeys?.join() === right.correctKeys.join()
  return simplify(text ?? '').replace(/[\s\p{P}]/gu, '') === right.text
}

/** A written work is left for its reviewer. */
export function mark(question: Worth, answer: Answer, duration: number): GivenAnswer {
  if (question.points) return { answer, duration }
  const isCorrect = isRight(question, answer)
  return { answer, duration, isCorrect, score: isCorrect ? question.score : 0 }
}

/** The stand-in's reviewer gives three fifths for the points that are touched on, and the rest for some length. */
export function review({ points = {}, score }: Worth, { content = '' }: Answer) {
  const length = content.trim().length
  if (!length) return { score: 0, comment: '这一篇没有作答。' }
  const all = Object.keys(points)
  const met = all.filter((point) => points[point].test(content))
  const missed = all.filter((point) => !met.includes(point))
  return {
    score: Math.round(score * ((0.6 * met.length) / all.length + 0.4 * Math.min(1, length / 200))),
    comment: [
      met.length ? `做到了：${met.join('，')}。` : '',
      missed.length ? `还可以补上：${missed.join('，')}。` : '',
      length < 200 ? '篇幅略短，意思可以再展开。' : '',
    ].join(''),
  }
}

export const isScored = ({ answers }: HandIn) => answers.every(({ score }) => score !== undefined)
export const sumOf = ({ answers }: HandIn, field: 'score' | 'duration') =>
  answers.reduce((sum, one) => sum + (one[field] ?? 0), 0)
