import { compose } from '@server/ai/compose'
import { findPassages } from '@server/ai/passages'
import { answerCourtesy } from '@server/ai/talk'
import { beijingNow } from '@server/base/beijingTime'
import { findSubject, subjectNames } from '@server/charts/judgement/subjects'
import type { Claim } from '@server/charts/judgement/verdict'
import { isInterpretive, type ReportAnswer, type ReportSection } from '@/charts/reports/chartReport'
import type { Book, SectionNotes } from './book'
import { present, sumUp } from './writers/reading'

interface Found {
  notes?: SectionNotes
  text: string
}

const otherWords: [SectionNotes['about'], RegExp][] = [
  ['timing', /什么时候|何时|多久|几月|哪一?[年天]|今年|明年|应期|运势|\d{4}/],
  ['place', /方位|方向|朝向|哪边|摆|布置/],
  ['nature', /性格|脾气|性情|个性|我是个?(什么|怎)样/],
  ['advice', /怎么办|怎么做|如何做|建议|注意|化解|该不该|要不要/],
]

/** Whom a question about something else may mention as well. */
const spouseWords = /老公|老婆|丈夫|妻子|爱人|另一半/
const doubtWords = /准[吗不么]|准确|可信|靠谱|迷信/
const unclearWords = /[没不]看?懂|明白|详细|展开|再讲|白话|通俗/
/** About the whole report, or the whole chart. */
const wholeWords = /报告|[命卦局课宅]书|总结|概括|总的|整体|主线|(命|八字|盘|卦|课|局).{0,3}(好|怎么样|如何)/

/** The year that is named, or meant by 今年, 明年 or 后年; empty when there is none. */
export function findYear(question: string): string {
  const [named] = /\d{4}/.exec(question) ?? []
  const ahead = ['今年', '明年', '后年'].findIndex((word) => question.includes(word))
  return named ?? (ahead < 0 ? '' : String(beijingNow().year + ahead))
}

const tell = (claims: Claim[]) => claims.map(([ground, says]) => `盘上${ground}，所以说：${says}。`)

const outline = ({ content, notes }: Book) =>
  compose(
    `这份报告的主线是：${content.summary}`,
    ...notes
      .filter(({ claims }) => claims.length)
      .map(({ id, claims }) => sumUp(content.sections.find((section) => section.id === id)!.title, claims)),
    '想细看哪一节，说出它的名字就好。',
  )

/** Answers from the report alone, and says so where the report is silent. */
export function answerAbout(book: Book, question: string, sectionId: string, asked: string[]): ReportAnswer {
  const { notes, text } = findAnswer(book, question, sectionId)
  const section = book.content.sections.find(({ id }) => id === notes?.id)
  const open = [...present([notes]), ...book.notes].flatMap(({ asks }) => asks.map(([one]) => one))
  return {
    answer: text,
    sectionId: section?.id ?? '',
    sectionTitle: section?.title ?? '',
    references: section?.references ?? [],
    followUps: [...new Set(open)].filter((one) => one !== question && !asked.includes(one)).slice(0, 2),
  }
}

function findAnswer(book: Book, question: string, sectionId: string): Found {
  const { content, notes: all } = book
  const sectionOf = ({ id }: SectionNotes) =>
    content.sections.find((section) => section.id === id) as ReportSection
  const current = all.find(({ id }) => id === sectionId)
  /** The section that is being talked about comes first. */
  const ordered = [...new Set([...present([current]), ...all])]
  const explain = (notes: SectionNotes, claims = notes.claims.slice(0, 3)): Found => ({
    notes,
    text: compose(
      `「${sectionOf(notes).title}」的要点是：${sectionOf(notes).keyPoints.join('；')}。`,
      ...tell(claims),
    ),
  })

  for (const notes of ordered) {
    const answer = notes.asks.find(([one]) => one === question)?.[1]
    if (answer) return { notes, text: answer }
  }
  const courtesy = answerCourtesy(question)
  if (courtesy) return { text: courtesy }
  const limits = content.sections.find(({ type }) => type === 'limitation')
  if (limits && doubtWords.test(question)) return { text: limits.content }

  const chapters = ordered.filter(({ claims }) => claims.length)
  const named = chapters.find((notes) => question.includes(sectionOf(notes).title))
  if (named) return explain(named)

  const passages = chapters.flatMap((notes) =>
    notes.claims.map((claim) => ({ source: '', text: claim.join('，'), claim, notes })),
  )
  const [entry] = content.glossary
    .filter(({ term }) => question.includes(term))
    .sort((one, other) => other.term.length - one.term.length)
  if (entry) {
    const uses = passages.filter(({ text }) => text.includes(entry.term)).slice(0, 2)
    return {
      notes: uses[0]?.notes,
      text: compose(
        `${entry.term}：${entry.brief}${entry.detail ?? ''}`,
        ...tell(uses.map(({ claim }) => claim)),
      ),
    }
  }

  const year = findYear(question)
  const subject = findSubject(question) ?? (spouseWords.test(question) ? 'love' : undefined)
  const flow = passages.find(({ claim: [ground] }) => year && ground.startsWith(`${year} 流年`))
  if (flow) {
    const [ground, says] = flow.claim
    const side = all.find(({ about }) => subject && about === subject)
    return {
      notes: flow.notes,
      text: compose(
        `${year} 年，${says.split('，').slice(1).join('，')}。`,
        `盘上：${ground}，${says.split('，')[0]}。`,
        side && `论${subjectNames[subject!]}，${sectionOf(side).keyPoints.join('，')}。`,
      ),
    }
  }
  const decade = passages.find(({ claim: [ground] }) => {
    const [, from, to] = /^(\d{4}) 至 (\d{4}) 年/.exec(ground) ?? []
    return from <= year && year <= to
  })
  if (decade) {
    const [ground, says] = decade.claim
    return {
      notes: decade.notes,
      text: compose(`${year} 年，${says}。`, `盘上：${ground}；报告没有单独写到这一年。`),
    }
  }
  const ofYear = passages.filter(({ text }) => year && text.includes(year))
  const touched = [
    otherWords[0][1].test(question) && 'timing',
    subject,
    ...otherWords.map(([about, words]) => words.test(question) && about),
  ]
  const [about] = present(touched).flatMap((one) => all.filter((notes) => notes.about === one))
  if (about && !ofYear.length) return explain(about)

  const isGeneral = !subject && !ofYear.length
  const open = isGeneral && current?.claims.length ? current : undefined
  const isUnclear = unclearWords.test(question)
  if (open && isUnclear) return explain(open, open.claims)
  if (isGeneral && (isUnclear || wholeWords.test(question))) return { text: outline(book) }
  const found = ofYear.length ? ofYear : findPassages(question, passages, 2)
  if (found.length) return { notes: found[0].notes, text: compose(...tell(found.map(({ claim }) => claim))) }
  if (open && /这|为什么|意思/.test(question)) return explain(open, open.claims)

  const titles = content.sections.filter(isInterpretive).map(({ title }) => `「${title}」`)
  return {
    text: `这份报告没有谈到${subject ? subjectNames[subject] : '这一点'}，盘上找不到依据的话我不敢乱说。可以问我${titles.join('')}里的事。`,
  }
}
