import { answerFrom, compose, quote, splitSentences } from '@server/ai/compose'
import { findFact, sayWhatItIs, tellOfItself } from '@server/ai/facts'
import { coversQuestion, findPassages, type Passage, readSources } from '@server/ai/passages'
import { asksForFact } from '@server/ai/question'
import { readSubject } from '@server/ai/subjects'
import { answerCourtesy, listQuestions } from '@server/ai/talk'
import { findAccount } from '@server/base/accounts'
import type { Circle } from '@server/circles/browse/circles'
import { findOwnerId } from '@server/circles/browse/memberships'
import { listArticles } from '@server/circles/posts/articles'
import type { CircleAssistantAnswer } from '@/circles/assistant/assistantApi'
import { knowledgeSourceLabels } from '@/circles/assistant/knowledgeItem'
import type { ChatTurn } from '@/content/chat/talkMessage'
import { formatPrice } from '@/core/format'
import { listKnowledge } from './knowledge'
import { splitHeading } from './knowledgeRecord'

type Known = Passage & { sourceType: string; heading?: string }

const readOwnKnowledge = ({ id }: Circle): Known[] =>
  listKnowledge(id, 'CONFIRMED').map((item) => {
    const { heading, text } = splitHeading(item)
    const kind = item.sourceType === 'manual' ? '本圈知识库' : `本圈${knowledgeSourceLabels[item.sourceType]}`
    return { source: heading ? `${kind} · ${heading}` : kind, text, heading, sourceType: item.sourceType }
  })

const toSources = (quoted: Known[]) => quoted.map(({ sourceType, source }) => ({ sourceType, title: source }))

const nameOwner = ({ id }: Pick<Circle, 'id'>) => `圈主${findAccount(findOwnerId(id))?.nickname ?? ''}`

/** Three things that the owner has explained, as a way to begin. */
function offerTopics(own: Known[]) {
  const topics = own.filter(({ heading }) => heading).slice(0, 3)
  const named = topics.map(({ heading }) => `「${heading}」`).join('')
  return {
    text: topics.length > 0 && `知识库里讲过${named}，可以直接问。`,
    sources: toSources(topics),
  }
}

function introduce(circle: Circle, own: Known[]): CircleAssistantAnswer {
  const { text, sources } = offerTopics(own)
  const opening = `这里是${nameOwner(circle)}的「${circle.name}」。${circle.intro}`
  return {
    answer: compose(opening, circle.announcement && `眼下的公告说：${circle.announcement}`, text),
    sources,
  }
}

function recommend(circle: Circle, own: Known[], askerId: string): CircleAssistantAnswer {
  const { text, sources } = offerTopics(own)
  const items = listArticles(askerId)
    .filter(({ circleId }) => circleId === circle.id)
    .slice(0, 3)
    .map(({ id, title, cover, excerpt }) => ({ type: 'article', data: { id, title, cover, excerpt } }))
  if (!items.length) return { answer: compose('本圈还没有文章，先从圈里的帖子读起吧。', text), sources }
  return {
    answer: compose(`可以从本圈的《${items[0].data.title}》读起，读到不明白的地方再来问我。`, text),
    sources,
    recommendation: { presentation: 'inline', title: '本圈文章', items },
  }
}

function askWhich(own: Known[]): CircleAssistantAnswer {
  const { text, sources } = offerTopics(own)
  return { answer: compose('想弄明白哪一个？把那个词或那句原文发给我。', text), sources }
}

/** What people ask about the circle itself. */
const describeItself = ({ name, intro, announcement, rules, type, price, needApproval, ...circle }: Circle) =>
  readSubject(
    compose(
      `这个圈子 这个圈 本圈 这圈 这个群 圈子 圈里 群里 入圈 进圈：${name}，${intro}`,
      `  谁 ${nameOwner(circle)}`,
      `  数否 ${price ? `加入要付的价钱是${type === 'YEARLY' ? '一年' : '一次'}${formatPrice(price)}` : '加入不收钱'}。`,
      `  法 打开圈子的主页，点“加入”${needApproval ? '，等圈主同意' : price ? '，付款后就能进来' : '就能进来'}。`,
      type === 'YEARLY' && '  法时 到期前后要续费，就点圈子主页上的“立即续费”。',
      ...splitSentences(announcement).map((sentence) => `  时列义法 公告里说：${sentence}`),
      rules.length > 0 && `  法否列义 圈里的规矩：${rules.map(({ text }) => text).join('')}`,
    ),
  )

/** What the owner has written, or undefined where that says nothing on it. */
function askOwner(circle: Circle, own: Known[], question: string): CircleAssistantAnswer | undefined {
  const [best] = findPassages(question, own).filter((passage) => coversQuestion(question, passage))
  return best && { answer: `${nameOwner(circle)}说：${quote(best, question)}`, sources: toSources([best]) }
}

const general = { sourceType: 'global' }

/** What the library has. */
async function lookUp(circle: Circle, question: string, askerId: string): Promise<CircleAssistantAnswer> {
  const passages = asksForFact(question) ? [] : await readSources(['classics', 'bazi'], askerId)
  const { text, quoted } = answerFrom(
    question,
    passages.map((passage) => ({ ...passage, ...general })),
    {
      opening: '本圈知识库还没有讲到这一点。平台的典籍里有这些：',
      closing: '以上是通用资料，不是圈主的意见。',
      nothingFound: `本圈知识库和平台的典籍里都没有查到这一点，我不替${nameOwner(circle)}作答。换个说法再问，或到圈里发帖请教。`,
    },
  )
  return { answer: text, sources: toSources(quoted) }
}

/** From what the owner has confirmed; from the library only where that says nothing. */
export async function answerInCircle(
  circle: Circle,
  question: string,
  askerId: string,
  history: ChatTurn[] = [],
): Promise<CircleAssistantAnswer> {
  const courtesy = answerCourtesy(question)
  if (courtesy) return { answer: courtesy, sources: [] }
  const own = readOwnKnowledge(circle)
  if (/(圈子|本圈)(主要|都|是)?在?[讲聊做学读干](些?什么|啥)|介绍.{0,4}(圈子|本圈)/.test(question))
    return introduce(circle, own)
  if (/推荐.{0,6}(内容|文章)/.test(question)) return recommend(circle, own, askerId)
  if (/解释一?个(概念|词|术语)[。？?]?$/.test(question)) return askWhich(own)
  const itself = tellOfItself(describeItself(circle), question)
  if (itself) return { answer: itself, sources: [] }
  const known = await findFact(question, listQuestions(history))
  const owner = (!known || !asksForFact(question)) && askOwner(circle, own, question)
  if (owner) return owner
  const told = known ?? (await sayWhatItIs(question))
  return told
    ? { answer: told.text, sources: [{ ...general, title: '平台资料' }] }
    : lookUp(circle, question, askerId)
}
