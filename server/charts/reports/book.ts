import { compose } from '@server/ai/compose'
import { readText } from '@server/charts/engines/parameters'
import type { Claim } from '@server/charts/judgement/verdict'
import { readLibrary } from '@server/classics/quotations'
import type {
  ReportContent,
  ReportPreflight,
  ReportReference,
  ReportSection,
  ReportType,
} from '@/charts/reports/chartReport'
import { findFirstHelp } from '@/content/chat/firstHelp'
import { findTerms } from './glossary'
import { type KeptChart, readChart } from './writers'
import { type Chapter, type Citation, type Debate, present, type Reading } from './writers/reading'

/** What answers about a section are made from. */
export interface SectionNotes {
  id: string
  about?: Chapter['about']
  claims: Claim[]
  asks: [question: string, answer: string][]
}

export interface Book {
  content: ReportContent
  notes: SectionNotes[]
}

/** A longer paragraph is quoted only in the words that were asked for. */
const longestWhole = 70

async function lookUp({ source, at, matchedOn }: Citation): Promise<ReportReference> {
  const paragraph = (await readLibrary()).find(
    (one) =>
      one.source.startsWith(source) && (typeof at === 'number' ? one.position === at : one.text.includes(at)),
  )
  if (!paragraph) throw new Error(`The library has no "${at}" in ${source}`)
  const { id, bookId, chapterId, text } = paragraph
  const [book, ...chapter] = paragraph.source.split(' · ')
  const content = typeof at === 'string' && text.length > longestWhole ? at.replace(/[^。]$/, '$&……') : text
  return {
    evidenceId: id,
    kind: 'classic_excerpt',
    source: `《${book}》`,
    chapter: chapter.at(-1),
    content,
    matchedOn,
    bookId,
    chapterId,
  }
}

/** The same chart has the same findings. Every other version puts them before their grounds. */
const wordClaim = ([ground, says]: Claim, version: number) =>
  version % 2 ? `${says}。（盘上：${ground}）` : `${ground}：${says.replaceAll('：', '，')}。`

const toSection = (
  section: Pick<ReportSection, 'id' | 'type' | 'title' | 'content'> & Partial<ReportSection>,
) => ({ keyPoints: [], schools: [], references: [], questions: [], ...section }) satisfies ReportSection

async function writeChapter(
  chapter: Chapter,
  id: string,
  school: string,
  version: number,
): Promise<ReportSection> {
  const [rule, ...matchedOn] = chapter.teaching ?? []
  const teachings: ReportReference[] = rule
    ? [{ evidenceId: `${id}-rule`, kind: 'school_theory', source: school, content: rule, matchedOn }]
    : []
  return toSection({
    ...{ id, type: 'interpretation', title: chapter.title, schools: [school] },
    content: compose(...present(chapter.claims).map((claim) => wordClaim(claim, version))),
    keyPoints: present(chapter.points),
    references: [...teachings, ...(await Promise.all(present(chapter.cites).map(lookUp)))],
    questions: chapter.asks?.map(([question]) => question) ?? [],
  })
}

const writeChapters = ({ chapters, school }: Reading, version = 0) =>
  Promise.all(
    present(chapters).map((chapter, index) => writeChapter(chapter, `s${index + 2}`, school, version)),
  )

const writeDebate = ({ topic, verdict, reason, agreed, others }: Debate) =>
  compose(
    `【${topic}】`,
    `▸ 结论：${verdict}`,
    `为什么这么定：${reason}`,
    `· 各家都认的部分：${agreed}`,
    ...present(others).map(([who, view]) => `- ${who}：${view}`),
  )

function noteDebate({ verdict, reason, others }: Debate): SectionNotes {
  const views = present(others)
  const answer = compose(`${views[0].join('：')}`, `这份报告的取法是：${verdict}${reason}`)
  return { id: 'sDebate', claims: [], asks: [[`${views[0][0]}会怎么看这一盘？`, answer]] }
}

const listQuotedBooks = (chapters: ReportSection[]) => [
  ...new Set(
    chapters.flatMap(({ references }) =>
      references.filter(({ bookId }) => bookId).map(({ source }) => source),
    ),
  ),
]

const disclaimer = '本报告属传统文化研习，仅供参考；医疗、法律与投资之事，请咨询专业人士。'

/** For a question of life and death, or of an illness: where help is, and the board without a verdict. */
const writeHelp = (help: string, { details }: Reading, metadata: ReportContent['metadata']): Book => ({
  content: {
    metadata,
    summary: help,
    facts: {},
    sections: [
      toSection({ id: 's1', type: 'details', title: '盘面明细', content: compose(...details) }),
      toSection({ id: 's2', type: 'interpretation', title: '先说要紧的', content: help }),
    ],
    glossary: [],
    disclaimer,
  },
  notes: [{ id: 's2', claims: [], asks: [['现在该怎么办？', help]] }],
})

/** Binds what the tool's writer has to say of a chart. */
export async function writeBook(
  record: KeptChart,
  reportType: ReportType,
  version: number,
  generatedAt: string,
): Promise<Book> {
  const reading = readChart(record, reportType)
  const help = findFirstHelp(readText(record.body, 'matter'))
  const metadata = {
    ...{ reportType, generatedAt },
    paipanType: record.tool === 'yinpan' ? 'qimen-yin' : record.tool,
  }
  if (help) return writeHelp(help, reading, metadata)
  const { summary, school, provenance, view, facts = {} } = reading
  const chapters = await writeChapters(reading, version)
  const debate = noteDebate(reading.debate)
  const books = listQuotedBooks(chapters).join('')
  // Where the page draws no board, it has no card for the provenance either.
  const origin = view ? [] : provenance.map(({ label, value }) => `${label}：${value}。`)
  const basis = `盘面由引擎推算，解读依${school}的通行断法，“派”下的条目是师承说法的转述${books && `；引文出自${books}，可点开核对`}。`

  return {
    content: {
      metadata,
      summary,
      facts,
      chartView: view && { ...view, provenance },
      sections: [
        toSection({
          id: 's1',
          type: 'details',
          title: '盘面明细',
          content: compose(...origin, ...reading.details),
        }),
        toSection({
          id: 'sDebate',
          type: 'debate',
          title: '这一盘我们怎么看',
          content: writeDebate(reading.debate),
          questions: [debate.asks[0][0]],
        }),
        ...chapters,
        toSection({
          id: 'sLimits',
          type: 'limitation',
          title: '依据与局限',
          content: compose(basis, reading.limits),
        }),
      ],
      glossary: findTerms(record.tool, chapters.map(({ content }) => content).join()),
      disclaimer,
    },
    notes: [
      ...present(reading.chapters).map(({ about, claims, asks = [] }, index) => ({
        id: chapters[index].id,
        about,
        claims: present(claims),
        asks,
      })),
      debate,
    ],
  }
}

/** What engine and library have found for a chart, before anything is written. */
export async function checkChart(record: KeptChart): Promise<ReportPreflight> {
  const reading = readChart(record, 'general')
  const chapters = await writeChapters(reading)
  const references = chapters.flatMap((chapter) => chapter.references)
  const rules = references.filter(({ kind }) => kind === 'school_theory').length
  const books = listQuotedBooks(chapters)
  return {
    steps: [
      {
        key: 'chart',
        title: '校验盘面',
        detail: reading.provenance
          .slice(-2)
          .map(({ label, value }) => `${label} ${value}`)
          .join('；'),
      },
      { key: 'school', title: '对照门派', detail: `${reading.school}，合于本盘的断法 ${rules} 条` },
      { key: 'classics', title: '检索古籍', detail: books.join('') || '书库中没有直接相关的原文' },
      { key: 'write', title: '落笔成书', detail: '每一句断语都注明盘上的依据' },
    ],
    seals: {
      pai: rules > 0,
      dian: books.length > 0,
      schools: [reading.school],
      evidenceCount: references.length,
    },
  }
}
