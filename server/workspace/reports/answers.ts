import { compose, splitSentences } from '@server/ai/compose'
import { findPassages } from '@server/ai/passages'
import { answerCourtesy } from '@server/ai/talk'
import { findSubject, type Subject } from '@server/charts/judgement/subjects'
import { findYear } from '@server/charts/reports/answers'
import type { PractitionerReport } from '@/workspace/reports/report'
import { findCraftTerms } from './wording'

interface Line {
  /** The chapter's title. */
  source: string
  text: string
}

const chaptersOn: Partial<Record<Subject, RegExp>> = {
  career: /事业/,
  wealth: /财/,
  love: /婚|感情|姻缘|相处/,
  health: /身体|调养/,
}

const listTitles = (lines: Line[]) => [...new Set(lines.map(({ source }) => source))]

function cite(lines: Line[]): string[] {
  return listTitles(lines).map((title) => {
    const words = lines.filter(({ source }) => source === title).map(({ text }) => text)
    const said = words.join('').replaceAll('“', '‘').replaceAll('”', '’')
    return `老师在「${title}」里写道：“${said}”`
  })
}

function findLines(question: string, lines: Line[]): Line[] {
  const chapter = chaptersOn[findSubject(question) ?? 'general']
  const inChapter = lines.filter(({ source }) => question.includes(source) || chapter?.test(source))
  const year = findYear(question)
  const ofYear = lines.filter(({ text }) => year && text.startsWith(`${year} 流年`))
  if (ofYear.length || inChapter.length) return [...ofYear, ...inChapter.slice(0, 3)]
  const found = findPassages(question, lines, 2)
  if (found.length) return lines.filter((line) => found.includes(line))
  const wantsAdvice = /怎么办|怎么做|建议|注意/.test(question)
  return lines.filter(({ source }) => wantsAdvice && /建议|趋吉|之道|要点|留意/.test(source)).slice(0, 3)
}

/** Answers from the report alone, and says so where it is silent. `before` is the client's last question. */
export function answerClient(
  { chapters, toolKey }: PractitionerReport,
  question: string,
  before: string,
): string {
  const courtesy = answerCourtesy(question)
  if (courtesy) return courtesy

  const lines = chapters.flatMap(({ title, body }) =>
    splitSentences(body).map((text) => ({ source: title, text })),
  )

  const [entry] = findCraftTerms(question, toolKey).sort((one, other) => other.term.length - one.term.length)
  if (entry) {
    const uses = lines.filter(({ text }) => text.includes(entry.term)).slice(0, 2)
    return compose(
      `“${entry.term}”指${entry.brief}${entry.detail ?? ''}`,
      ...(uses.length ? cite(uses) : ['不过，您这份报告里没有这样说您。']),
    )
  }

  const found = findLines(question, lines)
  if (found.length) return compose(...cite(found))

  const [last] = /为什么|详细|具体|再说|再讲|不懂|不明白|还有/.test(question) ? findLines(before, lines) : []
  if (last)
    return compose('我把这一章完整念给您。', ...cite(lines.filter(({ source }) => source === last.source)))

  const titles = listTitles(lines)
    .map((title) => `「${title}」`)
    .join('')
  return `这份报告没有谈到这一点，我不替老师下判断，您可以直接问老师。${titles && `${titles}里的事都可以问我。`}`
}
