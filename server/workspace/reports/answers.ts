import { compose, splitSentences } from '@server/ai/compose'
import { findPassages } from '@server/ai/passages'
import { answerCourtesy } from '@server/ai/talk'
import { findSubject, type Subject } from '@server/charts/judgement/subjects'
import { findYear } from '@server/charts/reports/answers'
import { defaultReportDisclaimer, type PractitionerBrand } from '@/workspace/practitioner/practitioner'
import type { PractitionerReport } from '@/workspace/reports/report'
import { findCraftTerms } from './wording'

interface Line {
  /** The chapter's title. */
  source: string
  text: string
}

const chaptersOn: Partial<Record<Subject, RegExp>> = {
  career: /事业/,
  study: /事业/,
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

/** On the year itself, from the chapter that opens with it, or else on its decade. */
function findLinesOfYear(year: string, lines: Line[]): Line[] {
  if (!year) return []
  const ofYear = lines.filter(({ text }) => text.startsWith(`${year} 流年`))
  if (ofYear.length) return ofYear
  const opening = lines.find(({ text }) => text.startsWith(`${year} 年`))
  if (opening) return lines.filter(({ source }) => source === opening.source).slice(0, 3)
  return lines.filter(({ text }) => {
    const [, from, to] = /(\d{4}) 至 (\d{4}) 年/.exec(text) ?? []
    return from <= year && year <= to
  })
}

function findLines(question: string, lines: Line[]): Line[] {
  const chapter = chaptersOn[findSubject(question) ?? 'general'] ?? (/月/.test(question) ? /逐月/ : undefined)
  const inChapter = lines.filter(({ source }) => question.includes(source) || chapter?.test(source))
  const ofYear = findLinesOfYear(findYear(question), lines)
  if (ofYear.length || inChapter.length) return [...ofYear, ...inChapter.slice(0, 3)]
  const found = findPassages(question, lines, 2)
  if (found.length) return lines.filter((line) => found.includes(line))
  const wantsAdvice = /怎么办|怎么做|建议|注意/.test(question)
  return lines.filter(({ source }) => wantsAdvice && /建议|趋吉|之道|要点|留意/.test(source)).slice(0, 3)
}

/** Answers from the report alone, and says so where it is silent. `before` is the client's last question. */
export function answerClient(
  { chapters, toolKey }: PractitionerReport,
  { brandName, contact, disclaimer }: PractitionerBrand,
  question: string,
  before: string,
): string {
  const courtesy = answerCourtesy(question)
  if (courtesy) return courtesy
  if (contact && /微信|电话|联系/.test(question)) return `老师的联系方式写在报告末尾：${contact}`
  if (/真人|机器人|你是(谁|AI)/i.test(question))
    return `我是${brandName || '老师'}的 AI 助理，只依据这份报告作答。`
  if (/准[吗么嘛不]|靠谱|可信/.test(question))
    return `报告末尾写明：“${disclaimer || defaultReportDisclaimer}”`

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
