import { answerFrom, compose, quote, splitSentences } from '@server/ai/compose'
import { continueLine, findFact, sayWhatItIs } from '@server/ai/facts'
import { leaveOut } from '@server/ai/mentions'
import { coversQuestion, findPassages, type Passage } from '@server/ai/passages'
import { asksForFact, readQuestion, readTerms } from '@server/ai/question'
import { readClauses } from '@server/ai/subjects'
import { classics } from '@server/catalogue/classics'
import { type Book, needBook } from './books'
import { glossInBrief, glossText, hasGloss, lookUp } from './dictionary'
import { findExplanation, readExplanations } from './explanations'
import { prefaces } from './prefaces'
import { findQuotation, readLibrary } from './quotations'
import { findReadings } from './readings'
import { dropPunctuation, simplify } from './script'
import { type Chapter, type Paragraph, readChapters, readParagraphs } from './texts'
import { answerTopic } from './topics'

const notTranslated = '这一段还没有我们撰写的白话译文，不敢妄译。'

/** Our own translation where there is one; else the dictionary's words. It says which of the two it is. */
export async function translate(text: string, context: string) {
  const paragraph = await findQuotation(text, context)
  const explanation = paragraph && (await findExplanation(paragraph))
  if (paragraph && explanation) {
    const isPart = dropPunctuation(text).length < paragraph.characters.length
    return {
      translation: (isPart ? '（所在整段的译文）' : '') + explanation.translation,
      notes: [...explanation.notes, explanation.comment].filter(Boolean),
      source: `《${paragraph.source}》，译注由墨灯编辑撰写`,
    }
  }
  const notes = await glossText(text)
  return {
    translation: notTranslated + (notes.length ? '注释取自字典，列的是常见义项，请结合上下文取舍。' : ''),
    notes,
    source: paragraph ? `《${paragraph.source}》` : '',
  }
}

/** What our notes say of this very word, such as "匹夫：普通人。" */
const findNote = (notes: string[], word: string): string | undefined =>
  splitSentences(notes.join('\n')).find(
    (note) => note.startsWith(word) && /^[（：]/.test(note.slice(word.length)),
  )

interface Asked {
  /** The question has the paragraph's words, so its sense comes first. */
  isCited?: boolean
  /** A paragraph that has no translation yet is then only quoted. */
  isExplained?: boolean
}

async function explain(
  paragraph: Paragraph,
  question: string,
  { isCited, isExplained }: Asked = {},
): Promise<string> {
  const explanation = await findExplanation(paragraph)
  if (!explanation && isExplained) return quote(paragraph, question)
  if (!explanation) {
    const glosses = await glossText(paragraph.text, 4)
    const lead = glosses.length ? '字典里有这几条，可以帮着读：' : ''
    return compose(quote(paragraph, question), notTranslated + lead, ...glosses)
  }
  const { translation, comment, notes } = explanation
  const onWord = findNote(notes, dropPunctuation(readQuestion(question).rest))
  const opening = [quote(paragraph, question), `照我们编辑的译注，意思是：${translation}`]
  return compose(
    onWord,
    ...(isCited ? opening.reverse() : opening),
    comment,
    ...notes.map((note) => (onWord ? note.replace(onWord, '') : note)),
  )
}

/** A chapter as it is searched: our translation has the words that people ask in. */
async function readToSearch(chapter: Chapter): Promise<(Paragraph & Passage & { notes: string[] })[]> {
  const explanations = await readExplanations(needBook(chapter.bookId))
  return chapter.paragraphs.map((paragraph) => {
    const { translation = '', notes = [] } = explanations.find((one) => one.paragraph === paragraph) ?? {}
    return { ...paragraph, notes, keywords: [translation, ...notes].join('\n') }
  })
}

const tellPlace = ({ bookId, source }: Paragraph): string => {
  const { dynasty, author } = needBook(bookId)
  return `这一句出自《${source}》（${dynasty} · ${author}）。`
}

function introduce({ title, name }: Book): string {
  return `《${title}》：${prefaces[name]}`
}

/** The chapter as far as our editors have written about it. Its first lines say something by themselves. */
async function outline(chapter: Chapter): Promise<string> {
  const book = needBook(chapter.bookId)
  const [first, ...others] = (await readExplanations(book))
    .filter(({ paragraph, comment }) => paragraph?.chapterId === chapter.id && comment)
    .map(({ words, comment }) => `「${words}」${comment}`)
  const size = `《${book.title} · ${chapter.title}》共 ${chapter.paragraphs.length} 段。`
  return first
    ? compose(
        `${size}先看这一处：${first}`,
        others.length > 0 && '还有这几处，也值得停下来想一想：',
        ...others.slice(0, 3),
      )
    : compose(`${size}这一章还没有我们撰写的导读，先从开头读起：`, await explain(chapter.paragraphs[0], ''))
}

/** The chapter that a question is about, as 述而篇 or 第八章, and not only something in it. */
const findNamedChapter = (question: string, chapters: Chapter[]): Chapter | undefined =>
  chapters.find(({ title }) => {
    const [, ...names] = /^(.*?)[篇章]?(第[一二三四五六七八九十]+|$)/.exec(title) ?? []
    const left = question.replace(RegExp(`(${names.filter(Boolean).join('|')})[篇章]`), ' ')
    return left !== question && readTerms(readQuestion(left).rest).join('').length < 2
  })

/** 仁 of "什么是仁" or "“仁”字怎么讲", when the dictionary has it. */
function findWordAskedAbout(question: string): string | undefined {
  const quoted = /[“「"](\p{sc=Han}{1,4})[”」"]/u.exec(question)?.[1]
  const rest = dropPunctuation(question).replace(
    /请问|什么是|什么叫|何谓|是?什么意思|是什么|怎么讲|解释|[这个字词的]/g,
    '',
  )
  return [quoted, rest].find((word) => word && hasGloss(word))
}

const asksForSound = /(?:怎么|如何)(?:读|念)|[读念](?:什么|哪个)音|读音|拼音|[读念][a-z]+还是/

/** 佾 of "“佾”字怎么读", then what it stands in, as 冯河 in "冯河的冯怎么读". How a book is to be read is another question. */
function findWordToRead(question: string): string[] {
  const [before, after] = question.replace(/[这本此该]一?[本部章篇段]书?/g, ' ').split(asksForSound)
  if (after === undefined) return []
  const [word, phrase = ''] = (readQuestion(before).rest.match(/[^这个该字\P{sc=Han}]+/gu) ?? []).reverse()
  return word ? [word, phrase.includes(word) ? phrase : word] : []
}

/** Its readings, and the one that it has in this place. */
async function spell(word: string, phrase: string, { text, characters }: Paragraph): Promise<string> {
  const [readings] = await findReadings(text)
  const start = characters.indexOf(phrase) + phrase.indexOf(word)
  const here = readings.slice(start, start + word.length).join(' ')
  const all = (await lookUp(word))?.pinyin
  return `“${word}”读 ${all === here ? here : `${all}，这里读 ${here}`}。`
}

/** The paragraphs that a question quotes. A listener's quotation may run over several, or be one short sentence. */
export function findCited(question: string, paragraphs: Paragraph[]): Paragraph[] {
  const find = (words: string) => paragraphs.find(({ characters }) => characters.includes(words))
  const sentences = splitSentences(/「(.+)」/s.exec(question)?.[1] ?? '').map(dropPunctuation)
  const quoted = sentences.filter(Boolean).flatMap((sentence) => find(sentence) ?? [])
  if (quoted.length) return [...new Set(quoted)].slice(0, 3)
  const asked = question.slice(0, 200)
  const runs = `${asked}\n${readQuestion(asked).rest}`.match(/\p{sc=Han}{4,}/gu) ?? []
  // 述而不作 of "述而不作是谦虚吗", but not 不可以不 of "可不可以不去".
  const parts = runs
    .flatMap((run) => [...run.slice(3)].map((_, place) => run.slice(place, place + 4)))
    .filter((part) => readTerms(part).join('').length > 2)
  for (const words of [...runs, ...parts]) {
    const paragraph = find(words)
    if (paragraph) return [paragraph]
  }
  return []
}

/**
 * Answers from the library, our explanations and the dictionary, and from nothing else. While somebody reads,
 * their chapter is searched first, then their book; `earlier` is what they asked last, for "再讲讲".
 */
export async function findAnswer(
  asked: string,
  chapter?: Chapter,
  earlier = '',
): Promise<string | undefined> {
  const goesOn = earlier && /^(请|能|可以)?(再|继续|接着|还有|展开|详细)/.test(asked) && asked.length < 10
  const question = simplify(goesOn ? earlier : asked)
  const library = await readLibrary()
  const named = classics.records.find(({ title }) => question.includes(title))
  const book = named ?? (chapter && needBook(chapter.bookId))
  const subject = named ? question.replace(named.title, ' ') : question
  const open = chapter && !named ? await readToSearch(chapter) : []
  const circles = [open, book ? await readParagraphs([book]) : [], named ? [] : library]
  const findBest = (words: string) =>
    circles
      .flatMap((circle) => findPassages(words, circle, 1))
      .find((passage) => coversQuestion(words, passage))

  if (goesOn) return answerFrom(subject, library, { opening: '馆里还有这几处，可以对照着读：' }).text

  const essay = await answerTopic(question)
  if (essay) return essay

  const { kinds, rest } = readQuestion(subject)
  const noted = kinds.join('') === '义' && open.find(({ notes }) => findNote(notes, dropPunctuation(rest)))
  if (noted) return explain(noted, subject)

  const word = findWordAskedAbout(subject)
  if (word) {
    const usage = findBest(word)
    return compose(`字典里是这样讲的。${glossInBrief(word)}。`, usage && (await explain(usage, word)))
  }

  const asksForBeginning = /第一句|开头/.test(question)
  const wholeChapter = /[这本]一?[章篇段]/.test(question)
    ? chapter
    : book &&
      (asksForBeginning || !kinds.some((kind) => '续全'.includes(kind))) &&
      findNamedChapter(subject, await readChapters(book))
  if (wholeChapter) return asksForBeginning ? quote(wholeChapter.paragraphs[0]) : outline(wholeChapter)

  if (kinds.includes('续')) {
    const words = dropPunctuation(subject)
    const [found] = circles
      .flat()
      .map((paragraph) => ({
        paragraph,
        clauses: readClauses(paragraph.text).filter((clause) => words.includes(clause)),
      }))
      .filter(({ clauses }) => clauses.join('').length > 2)
      .sort((one, other) => other.clauses.join('').length - one.clauses.join('').length)
    const next = found && continueLine(found.paragraph.text, found.clauses, question)
    if (next) return compose(next, quote(found.paragraph, found.clauses.join('')))
  }

  const [unread, phrase] = findWordToRead(subject)
  const place = unread && circles.flat().find(({ characters }) => characters.includes(phrase))
  if (place) return compose(await spell(unread, phrase, place), await explain(place, phrase))

  const cited = findCited(subject, circles.flat())
  const asksWhoseItIs = kinds.some((kind) => '谁作代时地源名数'.includes(kind))
  // What is known of the book says nothing about the sense of a line in it.
  const context = cited.length && !asksWhoseItIs ? [] : [book?.title ?? '', simplify(earlier)]
  // The line itself may be known as a saying, though not what is asked about it.
  const saying =
    cited.length > 0 &&
    kinds.join('') !== '义' &&
    (await sayWhatItIs(question))?.names.find((name) => name.length > 3)
  const known =
    (await findFact(
      book ? question.replace(/[这本此该]一?[本部]?书|[这全]部书/, book.title) : question,
      context,
    )) ?? (saying ? await findFact(saying) : undefined)
  if (known || cited.length)
    return compose(
      known?.text ?? (asksWhoseItIs && tellPlace(cited[0])),
      ...(await Promise.all(
        cited.map((one) => explain(one, question, { isCited: true, isExplained: !!known })),
      )),
    )
  if (book && /[这本此]书|这部|作者|背景|讲了?什么|核心|思想|入门|怎么读|如何读|介绍/.test(question))
    return introduce(book)

  // Who asks while they read asks about the chapter before them.
  const introduction = await sayWhatItIs(question)
  const unsaid = leaveOut(subject, introduction?.names ?? [])
  const near =
    readTerms(readQuestion(unsaid).rest).join('').length > 1 &&
    findPassages(subject, open).find((passage) => coversQuestion(unsaid, passage))
  if (introduction && !near) return introduction.text
  const best = near || (!asksForFact(question) && findBest(subject))
  return best ? compose('我在馆藏里找到最相近的一段：', await explain(best, question)) : undefined
}

/** The same, or that nothing was found. */
export const answerQuestion = async (...asked: Parameters<typeof findAnswer>): Promise<string> =>
  (await findAnswer(...asked)) ?? answerFrom(asked[0], []).text

/** Questions that `answerQuestion` has something to say to. */
export async function suggestQuestions(chapter: Chapter): Promise<string[]> {
  const book = needBook(chapter.bookId)
  const explained = (await readExplanations(book)).filter(
    ({ paragraph }) => paragraph?.chapterId === chapter.id,
  )
  const word = [...'仁道德孝礼诚义空势善'].find((one) =>
    chapter.paragraphs.some(({ text }) => text.includes(one)),
  )
  return [
    '这一章主要讲了什么？',
    ...explained.slice(0, 2).map(({ words }) => `“${words}”是什么意思？`),
    ...(word ? [`“${word}”字怎么讲？`] : []),
    `《${book.title}》该怎么读？`,
  ].slice(0, 4)
}
