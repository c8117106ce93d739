import { compose, splitSentences } from '@server/ai/compose'
import { findPassages, readThings } from '@server/ai/passages'
import { type CatalogueEntry, listCatalogue } from '@server/catalogue/catalogue'
import { findExplanation } from '@server/classics/explanations'
import { quoteTitle } from '@/core/format'
import { findLines, toUsualName } from './hits'

const name = ({ title }: CatalogueEntry) => quoteTitle(title)
const nameWithAuthor = (thing: CatalogueEntry) =>
  `${thing.author ? `${thing.author.name}的` : ''}${name(thing)}`
const close = (text = '') => (!text || /[。！？][”’」]?$/.test(text) ? text : `${text}。`)
const nest = (text = '') => `「${close(text.trim())}」`

/** A book's introduction begins with its edition, which says nothing here. */
function describeWork(work: CatalogueEntry): string {
  const { dynasty, author } = work.payload ?? {}
  return `${name(work)}（${dynasty} · ${author}）：${close(work.subtitle?.replace(/^\S+本 · /, ''))}`
}

/** Who or what it is, when the topic is the name of a person, a book or a poem. */
function introduce(topic: string): string | undefined {
  const thing = ['classic', 'poem', 'user']
    .flatMap(listCatalogue)
    .find(({ title }) => title === toUsualName(topic))
  if (!thing) return undefined
  return thing.type === 'user'
    ? `${thing.title}在墨灯这样介绍自己：${nest(thing.subtitle)}`
    : describeWork(thing)
}

const findSentence = (text: string, words: string) =>
  splitSentences(text)
    .find((sentence) => sentence.includes(words.slice(0, 4)))
    ?.replace(/[“”]/g, '')

/** Where a line of the library stands, and what it means. */
async function explainLine(words: string): Promise<string | undefined> {
  const [line] = words.length >= 4 ? await findLines(words) : []
  if (!line) return undefined
  const place = `“${words}”出自《${line.source.replace(' · ', '·')}》。`
  const meaning = (await findExplanation(line))?.translation
  if (meaning && meaning.length <= 120) return `${place}白话是这样的：${meaning}`
  const sentence = findSentence(line.text, words)
  return place + (sentence && sentence.length > words.length + 1 ? `原句是${nest(sentence)}` : '')
}

/** What leans on the sentence before it, or is half of a quotation, says nothing by itself. */
const standsAlone = (text: string) =>
  text.length >= 16 &&
  text.length <= 70 &&
  text.endsWith('。') &&
  !/^([这那它他她其但而可也又再却]|所以|于是|然后|因此|第.)/.test(text) &&
  text.split('“').length === text.split('”').length

/** What the hits themselves say on the topic: a sentence of each, else the introduction of one that is named after it. */
function gatherViews(topic: string, things: CatalogueEntry[]): string | undefined {
  const types = ['article', 'course', 'video']
  const passages = readThings(types).flat()
  const [first, second] = types
    .flatMap((type) => things.filter((thing) => thing.type === type).slice(0, 4))
    .flatMap((thing) => {
      const sentences = passages
        .filter(
          ({ targetId, targetType }) => targetId === thing.id && targetType === thing.type.toUpperCase(),
        )
        .flatMap(({ text }) => splitSentences(text).filter(standsAlone))
        .map((text) => ({ source: '', text }))
      const isNamedSo = findPassages(topic, [{ source: '', text: thing.title }]).length > 0
      const text = findPassages(topic, sentences, 1)[0]?.text ?? (isNamedSo && thing.subtitle)
      return text ? { thing, text } : []
    })
  if (!first) return undefined
  const nameNext = second?.thing.author?.id === first.thing.author?.id ? name : nameWithAuthor
  const more = second ? `${nameNext(second.thing)}也讲到：${nest(second.text)}` : ''
  return `${first.thing.author?.name ?? ''}在${name(first.thing)}里说：${nest(first.text)}${more}`
}

/** The old work that speaks of it, with its own words. */
async function citeWork(topic: string, things: CatalogueEntry[]): Promise<string | undefined> {
  const work = things.find(({ type }) => type === 'classic' || type === 'poem')
  if (!work) return undefined
  const line = (await findLines(topic)).find(({ bookId }) => bookId === work.id)
  if (!line && !`${work.title}${work.subtitle}`.includes(topic)) return undefined
  const sentence = line && findSentence(line.text, topic)
  return `“${topic}”见于${describeWork(work)}${sentence ? `书里说：${nest(sentence)}` : ''}`
}

const advice: [type: string, say: (thing: CatalogueEntry) => string][] = [
  ['paipan', ({ title }) => `想自己看一看，“工具”里有${title}`],
  ['article', (thing) => `先读文章，可从${nameWithAuthor(thing)}开始`],
  ['course', (thing) => `想系统地学，有${nameWithAuthor(thing)}一课${thing.payload?.free ? '，不收费' : ''}`],
  ['classic', (thing) => `原典可读${name(thing)}`],
  ['circle', ({ title }) => `想找人同读，可以去“${title}”圈子`],
  ['video', (thing) => `只有几分钟，就看${nameWithAuthor(thing)}`],
  ['product', ({ title }) => `商城里有“${title}”`],
]

/**
 * What there is to say on a topic, and where to go on, from these hits (the best first) and the library alone.
 * Empty when they hold nothing.
 */
export async function writeAnswer(topic: string, things: CatalogueEntry[]): Promise<string> {
  const lead =
    introduce(topic) ??
    (await explainLine(topic)) ??
    gatherViews(topic, things) ??
    (await citeWork(topic, things))
  const tools = listCatalogue('paipan').filter(({ title }) => topic && title.includes(topic))
  const ways = advice.flatMap(([type, say]) => {
    // Goods that only mention the word are not what was asked for.
    const best = [...tools, ...things].find(
      (thing) => thing.type === type && (type !== 'product' || thing.title.includes(topic)),
    )
    return best && !lead?.includes(name(best)) ? say(best) : []
  })
  // Whoever names a tool wants to use it, and a summary shows only its first lines.
  const toolFirst = tools.length ? ways.splice(0, 1) : []
  return compose(close(toolFirst[0]), lead, close(ways.slice(0, 3 - toolFirst.length).join('；')))
}
