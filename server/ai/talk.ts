import { readText } from '@server/base/readBody'
import type { ChatTurn } from '@/content/chat/talkMessage'

/** What was said before, as an app has sent it. */
export const readTurns = (history: unknown): ChatTurn[] =>
  (Array.isArray(history) ? history : []).map((turn) => ({
    role: turn?.role === 'assistant' ? 'assistant' : 'user',
    content: readText(turn?.content),
  }))

export const listQuestions = (turns: ChatTurn[]): string[] =>
  turns.filter(({ role }) => role === 'user').map(({ content }) => content)

/** That somebody feels so, and nothing else: "今天好累", "加班到现在，心情很差". */
const feels = (words: string) =>
  new RegExp(
    `^(我|今[天晚]|最近|这几天|刚?下班|上?了?一天班?|加班到?|现在|工作|带娃|感觉|觉得|心里|心情|情绪|有[点些]|真的?|好|很|太|特别|非常|都|[，,、 ])*(${words})[了啊呀哦啦吧的]*\\P{L}*$`,
    'u',
  )

const courtesies: [words: RegExp, reply: string][] = [
  [
    feels('累[死坏]?|累趴|疲惫|疲倦|没力气|没精神|[好很太]困|困了'),
    '辛苦了。先歇一歇，喝口热水，别的事明天再说也不迟。要是这样累了好些日子，和信得过的人或者医生说说；想找人聊，我也在。',
  ],
  [
    feels(
      '难过|难受|伤心|委屈|失落|郁闷|孤[独单]|不(开心|高兴|好受)|(心情|情绪)[很太]?(不太?好|差|糟糕?|低落)|烦死?|想哭|失恋',
    ),
    '听着就不好受。不急着想通，先做一件小事：出门走一小段，或者给信得过的人打个电话。想静静读几页，《庄子》里有短故事；一连两个星期都这样，请去和医生或心理咨询师谈谈。',
  ],
  [
    /^(你好|您好|哈[喽啰]|嗨|hi|hello|在[吗么不]|有人[吗么]|早上好|早安|中午好|下午好|晚上好)[呀啊哦吗么]?\P{L}*$/iu,
    '我在。想问什么，直接说就好；有原文的话，一并贴来。',
  ],
  [
    /^(好的?|嗯+|明白了?|知道了)?\P{L}*(非常)?(谢谢|多谢|感谢|谢了|辛苦了)[你您啦了哦啊]*(老师)?\P{L}*$/u,
    '不客气。读到有疑问的地方，随时再来。',
  ],
  [/^(好的?|嗯+|哦+|明白了?|知道了|懂了|可以|行)[呀啊哦的吧]?\P{L}*$/u, '好。想接着问什么，直接说就好。'],
  [/^(再见|拜拜|晚安|回头见|下次再聊)[啦了哦]?\P{L}*$/u, '再见。想读书的时候，我都在。'],
]

/** What is said to a greeting or thanks, which ask for nothing. */
export const answerCourtesy = (said: string): string | undefined =>
  courtesies.find(([words]) => words.test(said.trim()))?.[1]
