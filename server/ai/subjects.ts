import { solarTermTable } from '@/charts/seasons/terms/solarTermTable'
import { toWrittenWords } from './question'

interface Line {
  marks: string
  text: string
  /** In the words that questions are read in. */
  written: string
}

const makeLine = (marks: string, text: string): Line => ({ marks, text, written: toWrittenWords(text) })

/** Something that people ask about. The marks of a line name the questions that it answers (see `question.ts`). */
export interface Subject {
  /** Without punctuation. */
  names: string[]
  /** One without marks introduces the subject. */
  lines: Line[]
  /** The text of a poem. */
  verses?: string
}

const files = import.meta.glob<string>('./facts/*.txt', { query: '?raw', import: 'default' })

export const dropMarks = (text: string): string => text.replace(/[^\p{L}\p{N}\s]/gu, '')

/** "its names：introduction", then an indented line for each further thing to say: its marks and the text. */
export function readSubject(entry: string): Subject {
  const [first, ...others] = entry.split('\n')
  const [names, introduction] = first.split(/：(.*)/)
  const [name] = names.split(' ')
  return {
    names: names.split(' ').map(dropMarks),
    lines: [
      makeLine('', `${name}：${introduction}`),
      ...others.map((line) => {
        const [marks, text] = line.trim().split(/ (.*)/)
        return makeLine(marks, text)
      }),
    ],
  }
}

/** Where something is left out, …… stands as a clause. */
export const readClauses = (text: string): string[] => text.match(/\p{sc=Han}+|…+/gu) ?? []

/** "title | dynasty | author | what it is about", then the text from its first line. A poem is known by its lines too. */
function readPoem(entry: string): Subject {
  const [head, verses] = entry.trim().split('\n')
  const [fullTitle, dynasty, author, about] = head.split(' | ')
  const title = fullTitle.replace(/（.*/, '') // what tells it from others of its name
  return {
    names: [...title.split('·'), ...readClauses(verses).filter((clause) => clause.length > 3)],
    lines: [
      makeLine('谁作代时源因义', `《${title}》，作者是${dynasty}的${author}。${about}`),
      makeLine('全', `《${title}》（${author}）：${verses}`),
    ],
    verses,
  }
}

/** "dynasty author《title》：a line that people quote". */
function readQuotedLine(entry: string): Subject {
  const [source, verses] = entry.split('：')
  const text = `“${verses}”出自${source.replace(' ', '')}。`
  return {
    names: readClauses(verses).filter((clause) => clause.length > 3),
    lines: [makeLine('谁作代源', text), makeLine('义', `${text}我手边没有它的译注，不敢乱解。`)],
    verses,
  }
}

const describeTerm = ({
  name,
  dateHint,
  meaning,
  sanhou,
  customs,
  dietYi,
  foods,
  poem,
}: (typeof solarTermTable)[number]): Subject => ({
  names: [name],
  lines: [
    makeLine(
      '',
      `${name}（${dateHint}）：${meaning}。物候：${sanhou.map((pentad, place) => `${'一二三'[place]}候${pentad.name}`).join('，')}。`,
    ),
    makeLine('法列', `${name}的习俗有${customs.join('、')}。`),
    makeLine('法列', `${name}吃什么：饮食宜${dietYi}。应季的有${foods.join('、')}。`),
    makeLine(
      '列源',
      `写${name}时节的诗，可以念${poem.author}的《${poem.title}》：「${poem.lines.join('')}」`,
    ),
  ],
})

async function readFile([name, load]: [string, () => Promise<string>]): Promise<Subject[]> {
  const text = (await load()).trim()
  if (name.endsWith('/poems.txt')) return text.split(/^# /m).slice(1).map(readPoem)
  return text.split(/\n(?! )/).map(name.endsWith('/lines.txt') ? readQuotedLine : readSubject)
}

let subjects: Promise<Subject[]> | undefined

export async function readSubjects(): Promise<Subject[]> {
  subjects ??= Promise.all(Object.entries(files).map(readFile)).then((all) => [
    ...all.flat(),
    ...solarTermTable.map(describeTerm),
  ])
  return subjects
}
