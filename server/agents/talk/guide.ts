import { explainDay } from '@server/ai/almanac'
import { compose } from '@server/ai/compose'
import { findFact, sayWhatItIs } from '@server/ai/facts'
import { asksForFact, toUsualWords } from '@server/ai/question'
import { answerCourtesy, listQuestions } from '@server/ai/talk'
import type { GuideReply, RichChatMessage } from '@/agents/talk/assistantApi'
import { routeQuestionToAgent } from '@/content/chat/handOff'
import type { ChatTurn } from '@/content/chat/talkMessage'
import { pointToThings } from './cards'
import { findHelp, findNote } from './notebook'
import { fromLibrary } from './specialists'

const voice = {
  opening: '顺着你的问题，平台上有这几处可以先看：',
  closing: '哪一处合你的兴趣？告诉我，我再往下排。',
  nothingFound: compose(
    '这一问我答不上，不敢乱说。想读点什么的话，先告诉我两件事：',
    '你更想读思想、历史，还是诗文？',
    '每周大约能拿出几个小时？',
  ),
}

/** Whose notes she knows, in this order. */
const fields = [
  'COMMON',
  'GUIDE',
  'RITES_CULTURE',
  'CLASSICS_READING',
  'POETRY_ART',
  'YIJING_STUDY',
  'LEARNING_GROWTH',
]

/** 闻溪 lays out ways to study. Where her answer belongs to a specialist's field, the way to them comes with it. */
export async function answerAsGuide(asked: string, history: ChatTurn[]): Promise<GuideReply> {
  const question = toUsualWords(asked)
  const known =
    answerCourtesy(question) ??
    explainDay(question) ??
    (await findFact(question, listQuestions(history)))?.text
  if (known) return { messages: [{ type: 'text', content: known }] }

  const lastSaid = history.findLast(({ role }) => role === 'assistant')?.content ?? ''
  const note =
    fields.map((field) => findNote(field, question, [lastSaid])).find(Boolean) ?? findHelp(question)
  const cited = note ? undefined : await fromLibrary(question)
  const lines = asksForFact(question) ? undefined : pointToThings(question)?.lines
  const said = note?.text ?? cited?.content ?? (lines ? undefined : (await sayWhatItIs(question))?.text)
  const content = said ?? (lines ? compose(voice.opening, ...lines, voice.closing) : voice.nothingFound)
  const messages: RichChatMessage[] = [{ type: 'text', content }]
  const payload = note && /诗/.test(question) && routeQuestionToAgent('带我读一首诗词')
  if (payload) messages.push({ type: 'agent-route-card', payload })
  return { messages }
}
