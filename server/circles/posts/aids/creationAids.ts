import { splitSentences } from '@server/ai/compose'
import { findPassages } from '@server/ai/passages'
import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readText, readTexts } from '@server/base/readBody'
import { findChart } from '@server/charts/paipan'
import { countLikes, isPublic, namePost, posts, readPlainText } from '@server/circles/posts/posts'
import { findQuotation, readLibrary } from '@server/classics/quotations'
import { type Context, Hono } from 'hono'
import type { ServerBaziChart } from '@/charts/bazi/serverChart'
import { elementOf, fiveElements, getNayin, getTenGod, sixtyJiazi } from '@/charts/calendar/stemsBranches'
import { needText } from './needText'
import { findKeywords, findQuoted } from './topics'

export const routes = new Hono()

/** Of a long paragraph, the sentence that fits best. */
function pickSentence(paragraph: string, text: string): string {
  if (paragraph.length <= 60) return paragraph
  const sentences = splitSentences(paragraph).map((sentence) => ({ source: '', text: sentence }))
  return (findPassages(text, sentences, 1)[0] ?? sentences[0]).text
}

/** First the places of what the writer has quoted, then those that speak of the same. */
routes.post('/ai/creation/classic-quotes', async (c) => {
  const text = await needText(c, 'text')
  const keywords = findKeywords(text)
  const quoted = findQuoted(text)
    .filter(({ length }) => length >= 4)
    .slice(0, 3)
  const sources = await Promise.all(quoted.map((words) => findQuotation(words)))
  const question = [...quoted, ...keywords, text].join(' ')
  const found = new Set([
    ...sources.flatMap((one) => one ?? []),
    ...findPassages(question, await readLibrary()),
  ])
  const items = [...found].slice(0, 4).map(({ text: paragraph, source, bookId, chapterId }) => {
    const [bookTitle, ...chapter] = source.split(' · ')
    return {
      quote: pickSentence(paragraph, question),
      bookTitle,
      chapterTitle: chapter.join('·'),
      bookId,
      chapterId,
    }
  })
  return c.json(success({ keywords, items }))
})

const pillarKeys = ['nian', 'yue', 'ri', 'shi'] as const

async function readPillars(c: Context): Promise<string[]> {
  const body = await readBody(c)
  if (!body.paipanRecordId) return pillarKeys.map((key) => readText(body[key]))
  const { tool, chart } = await findChart(c, body.paipanRecordId)
  if (tool !== 'bazi') throw new Refusal('只能选择八字排盘记录')
  const { siZhu } = chart as ServerBaziChart
  return pillarKeys.map((key) => siZhu[key].gan + siZhu[key].zhi)
}

routes.post('/ai/creation/paipan-card', async (c) => {
  needUser(c)
  const pillars = await readPillars(c)
  const wrong = pillars.find((pillar) => !sixtyJiazi.includes(pillar))
  if (wrong !== undefined) throw new Refusal(`“${wrong}”不在六十甲子之中，阳干配阳支，阴干配阴支`)
  const [dayStem] = pillars[2]
  const describe = ([stem, branch]: string, key: string) => ({
    ganZhi: stem + branch,
    ganShiShen: key === 'ri' ? '日主' : getTenGod(dayStem, stem),
    zhiShiShen: getTenGod(dayStem, branch),
    nayin: getNayin(stem, branch),
  })
  const elements = [...pillars.join('')].map(elementOf)
  return c.json(
    success({
      siZhu: Object.fromEntries(pillarKeys.map((key, place) => [key, describe(pillars[place], key)])),
      ganZhiText: pillars.join(' '),
      riZhu: dayStem + elementOf(dayStem),
      wuXing: {
        desc: fiveElements.map((name) => name + elements.filter((one) => one === name).length).join(' '),
      },
    }),
  )
})

routes.post('/ai/creation/similar-cases', async (c) => {
  const text = await needText(c, 'text')
  const { id } = needUser(c)
  const tags = readTexts((await readBody(c)).tags)
  const passages = posts.records
    .filter((post) => post.authorId === id || isPublic(post))
    .map((post) => ({ post, source: post.title, text: readPlainText(post) }))
  const items = findPassages([...tags, ...findKeywords(text), text].join(' '), passages, 4).map(
    ({ post, text }) => ({
      postId: post.id,
      title: namePost(post),
      isOwn: post.authorId === id,
      qualityScore: Math.min(99, Math.round(Math.log2(1 + countLikes(post)) * 9) + (post.isEssence ? 15 : 0)),
      excerpt: splitSentences(text).slice(0, 2).join(''),
    }),
  )
  return c.json(success({ items }))
})
