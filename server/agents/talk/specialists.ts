import { explainDay } from '@server/ai/almanac'
import { answerFrom, compose, type Voice } from '@server/ai/compose'
import { type Fact, findFact, sayWhatItIs } from '@server/ai/facts'
import { readSources } from '@server/ai/passages'
import { asksForFact, readQuestion, toUsualWords } from '@server/ai/question'
import { answerCourtesy, listQuestions } from '@server/ai/talk'
import { classics } from '@server/catalogue/classics'
import { findAnswer, findCited } from '@server/classics/answers'
import { hasGloss } from '@server/classics/dictionary'
import { readLibrary } from '@server/classics/quotations'
import { simplify } from '@server/classics/script'
import type { BotChatReply } from '@/agents/talk/botChatApi'
import type { ChatTurn } from '@/content/chat/talkMessage'
import type { Bot } from './bots'
import { findByTitle, findQuotedThings, pointToThings, recommend } from './cards'
import { explainHexagram } from './hexagrams'
import { findHelp, findNote, type Note } from './notebook'

/** `isMiss` when the agent had nothing to say, which costs nothing. */
type Answer = BotChatReply & { content: string; isMiss?: boolean }

// biome-ignore format: one agent to a line
const voices: Partial<Record<string, Voice>> = {
  古籍句读助手: { opening: '先把原文摆出来，一句一句看：', closing: '哪个字读不顺，把它单独发给我。', nothingFound: '馆藏里没有这一句，我不凭记忆替你断。把前后两句一并贴来，或者告诉我它出自哪部书。' },
  诗词鉴赏导师: { opening: '这让我想起几句，你先出声读一遍：', closing: '哪个字让你停了一下？我们就从它说起。', nothingFound: '这一首我手边没有，不敢空口说好。说一个题目也行，比如月亮、思乡、送别；馆里还有《诗经》、陶渊明、苏轼和李清照，挑一句给我，我们一起读。' },
  典故溯源官: { opening: '核对下来，馆藏里能坐实的是这几处：', closing: '引用时请连同篇名一起写明。', nothingFound: '馆藏里查不到它的出处。查不到不等于没有，但在见到原文之前，我不替它安一个来历。' },
  国风写作陪练: { opening: '动笔之前，先借几句古人的话定个调子：', closing: '告诉我写给谁、什么场合，我们把它化进你自己的话里。', nothingFound: '先告诉我三件事：写给谁，什么场合，最想让对方记住哪一句。家书、寿辞、贺词和活动开场，我都有现成的架子。' },
  礼乐生活顾问: { opening: '先看古人怎么说，再看今天怎么做：', closing: '各地风俗不同，拿不准时，问一问家里的长辈。', nothingFound: '这一条我没有找到可靠的记载，不想把一地的习惯说成古礼。待客、拜访、称谓和年节，可以再问我。' },
  节气生活家: { opening: '时令的事，书里是这样记的：', closing: '这个周末出门看一看，你那里是不是也这样。', nothingFound: '这件事我的时令簿里还没有。说一个节气的名字吧，我讲讲它的物候，再给你一件可以动手做的事。' },
  亲子蒙学伴读: { opening: '可以先给孩子念这几句，慢一点：', closing: '念完问一句“你听见了什么”，不必急着解释。', nothingFound: '这个我还没有备课。告诉我孩子几岁、正在读哪一句，我们排一个十分钟的小课。' },
  国学学习规划师: { opening: '照你的问题，可以从这几处入手：', closing: '告诉我每周有几个小时，我把它排成四周。', nothingFound: '排计划之前，我得知道两件事：你想读懂什么，每周有几个小时。' },
  易经卦象研习官: { opening: '先看经文，再谈道理：', closing: '挑其中一句，我们看它在卦里的位置。', nothingFound: '经传里没有找到对应的文字。说一个卦名给我，比如“谦卦”，我们从它的六爻看起。' },
  象数思维训练师: { opening: '先看材料，找出其中在变的那个量：', closing: '现在轮到你：条件反过来，结论还成立吗？', nothingFound: '这个问题我还没法拆成变量。要不要先做一道取象的小题？' },
}

export const fromNote = ({ text, titles }: Note) => ({
  content: text,
  recommendation: recommend(titles.map(findByTitle)),
})

/** With what the agent has to add, and the books that it names. */
const tellFact = ({ text, names }: Fact, more?: string) => ({
  content: compose(text, more),
  recommendation: recommend([...names, ...(text.match(/(?<=《)[^》·]+/g) ?? [])].map(findByTitle)),
})

const askingWho =
  /^你(到底|究竟)?(是谁|是不?是? ?(ai|智能)|是真人|是人|是机器人|是不是|叫什么|会什么|会做什么|能做什么|能帮我)/i

const introduce = ({ name, description, question }: Bot) =>
  compose(`我是${name}，墨灯的智能体，不是真人。`, `我做的是：${description}。`, `可以这样问我：${question}`)

/** When the question quotes the library, names one of its books or asks for a word of its dictionary. */
export async function fromLibrary(question: string, { closing }: Voice = {}): Promise<Answer | undefined> {
  const [cited] = findCited(simplify(question), await readLibrary())
  const book = classics.records.find(({ id, title }) =>
    cited ? id === cited.bookId : question.includes(title),
  )
  const word = /[“「"](\p{sc=Han}{1,4})[”」"]/u.exec(question)?.[1] ?? ''
  if (!book && !hasGloss(word) && !readQuestion(question).kinds.includes('续')) return undefined
  const answer = await findAnswer(question)
  if (!answer) return undefined
  return {
    content: compose(answer, closing),
    recommendation: recommend([book && findByTitle(book.title)]),
  }
}

/** From the first that has something to say: the almanac, the facts, a note on this very question, the library, a general note, a search. */
export async function answerAs(bot: Bot, asked: string, turns: ChatTurn[]): Promise<Answer> {
  const question = toUsualWords(asked)
  const { name, type } = bot
  if (question.includes('出生日期：')) return (await import('./birthChart')).explainBirth(question)

  const courtesy = answerCourtesy(question)
  if (courtesy) return { content: courtesy, isMiss: true }
  if (askingWho.test(question)) return { content: introduce(bot), isMiss: true }

  const day = explainDay(question)
  if (day) return { content: day, recommendation: recommend([findByTitle('今日黄历')]) }

  const said = turns.map(({ content }) => content)
  const own = findNote(type, question, said)
  const hexagram = type === 'YIJING_STUDY' && (await explainHexagram(question))
  const known = await findFact(question, listQuestions(turns))
  if (known) return tellFact(known, hexagram || own?.text)

  const note = own ?? findNote('COMMON', question, said)
  if (note) return fromNote(note)

  if (hexagram) return { content: hexagram, recommendation: recommend([findByTitle('周易')]) }

  const voice = voices[name] ?? {}
  const cited = await fromLibrary(question, voice)
  if (cited) return cited

  const general = findNote(type, question, said, true) ?? findHelp(question)
  if (general) return fromNote(general)

  const passages = asksForFact(question) ? [] : await readSources(['classics'])
  const { text, quoted } = answerFrom(question, passages, voice)
  if (quoted.length) return { content: text, recommendation: recommend(findQuotedThings(quoted)) }

  const introduction = await sayWhatItIs(question)
  if (introduction) return tellFact(introduction)

  const things = pointToThings(question)
  return {
    content: compose(
      text,
      things && '平台上这几处或许用得上：',
      ...(things?.lines ?? []),
      '这一问没有答上，不计次数。',
    ),
    recommendation: things?.recommendation,
    isMiss: true,
  }
}
