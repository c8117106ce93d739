import type { AgentThemeKey } from '@/content/agents/agentThemes'
import { path } from '@/core/server/path'

/** Says that somebody else answers this question better, and leads there. */
export interface AgentHandoffCard {
  kind: 'paipan' | 'agent'
  eyebrow: string
  title: string
  description: string
  reason: string
  actionLabel: string
  route: string
  glyph: string
  tone: 'crimson' | AgentRoute['tone']
}

export interface AgentRoute {
  key: AgentThemeKey
  id: string
  name: string
  glyph: string
  tone: 'violet' | 'cyan' | 'amber' | 'jade' | 'indigo'
  match: RegExp
  reason: string
}

const toneOfField = {
  POETRY_ART: 'violet',
  CLASSICS_READING: 'cyan',
  WRITING_STUDIO: 'violet',
  RITES_CULTURE: 'amber',
  LEARNING_GROWTH: 'jade',
  YIJING_STUDY: 'indigo',
} as const

// biome-ignore format: one specialist to a line
const specialists: [key: keyof typeof toneOfField, number: number, name: string, glyph: string, match: RegExp, reason: string][] = [
  ['POETRY_ART', 2, '诗词鉴赏导师', '诗', /诗词|诗歌|格律|押韵|平仄|意象|仿写/, '它会从意象、声律、用典和时代背景逐层陪读。'],
  ['CLASSICS_READING', 1, '古籍句读助手', '古', /古文|古籍|句读|断句|释词|白话翻译|文言文/, '它能按原文、句读、释词、白话和出处整理知识卡。'],
  ['CLASSICS_READING', 3, '典故溯源官', '典', /典故|成语|出处|词义演变|用典/, '它专门核对原始出处、历史语境与今天的正确用法。'],
  ['WRITING_STUDIO', 4, '国风写作陪练', '文', /写作|润色|改写|家书|祝词|序言|文案/, '它会给简洁版、典雅版成稿，并解释关键修改。'],
  ['RITES_CULTURE', 5, '礼乐生活顾问', '礼', /礼仪|礼俗|称谓|待客|婚礼|祭礼|节俗/, '它会区分历史制度、地方习俗与当代可行做法。'],
  ['RITES_CULTURE', 6, '节气生活家', '节', /节气|物候|农事|时令|二十四节气/, '它能把物候、诗词、民俗与生活活动连接起来。'],
  ['LEARNING_GROWTH', 7, '亲子蒙学伴读', '童', /蒙学|三字经|千字文|弟子规|亲子|孩子.*国学/, '它会按孩子年龄，用故事、知识点和互动问题讲解。'],
  ['LEARNING_GROWTH', 8, '国学学习规划师', '学', /学习计划|阅读路线|入门路线|怎么学|学习规划/, '它会按目标、基础和时间生成可执行的阶段计划。'],
  ['YIJING_STUDY', 9, '易经卦象研习官', '易', /周易|易经|卦辞|爻辞|象传|卦象|十神|干支|五行|命理知识/, '它专注经传文本、术数原理与学习方法，不作个人结果判断。'],
  ['YIJING_STUDY', 10, '象数思维训练师', '数', /象数|取象|阴阳变化|变化思维|梅花易数.*学习/, '它把象数转化为变量、关系与变化条件的思维练习。'],
]

/** The first whose words a question has is meant. The server holds agents with these ids. */
export const specialistAgentRoutes: readonly AgentRoute[] = specialists.map(
  ([key, number, name, glyph, match, reason]) => ({
    ...{ key, name, glyph, match, reason },
    id: `b1000001-0000-0000-0000-${String(number).padStart(12, '0')}`,
    tone: toneOfField[key],
  }),
)

const fortuneWords =
  /运势|算命|预测|吉凶|测一测|事业运|财运|桃花运|婚姻运|健康运|流年|大运|命运|合婚|何时结婚|能不能发财|会不会成功|未来如何|结果怎么样/
const birthData =
  /出生年月|生辰|看八字|批八字|(19|20)\d\d\s*[年\-./]\s*\d\d?\s*[月\-./]\s*\d\d?.*(男|女|出生|时|点)/
const studyWords = /学习|原理|历史|经典|文本|知识|含义|怎么理解|如何入门|研究|课程|讲解/

const chartCard: AgentHandoffCard = {
  kind: 'paipan',
  eyebrow: '专业能力转介',
  title: '这类问题，交给专业排盘更合适',
  description:
    '我可以陪你理解相关文化与原理；涉及个人盘面和阶段性趋势时，平台排盘工具会先调用专业算法生成真实盘面，再提供对应解读。',
  reason: '不是把问题推开，而是把它交给更准确、可核对的工具链。',
  actionLabel: '进入排盘工具',
  route: '/pages/paipan/index',
  glyph: '盘',
  tone: 'crimson',
}

/** Nothing when the agent who was asked should answer. A specialist keeps the questions of its own field. */
export function routeQuestionToAgent(
  text: string,
  currentKey: AgentThemeKey = 'GUIDE',
  currentName = '',
): AgentHandoffCard | undefined {
  const question = text.trim()
  if ((fortuneWords.test(question) || birthData.test(question)) && !studyWords.test(question))
    return chartCard
  const route = specialistAgentRoutes.find(({ match }) => match.test(question))
  if (!route) return undefined
  const isGuide = currentKey === 'GUIDE' || /闻溪|向导|客服/.test(currentName)
  if (!isGuide && (currentKey === route.key || currentName === route.name)) return undefined
  return {
    kind: 'agent',
    eyebrow: '专业学伴接力',
    title: `推荐由「${route.name}」继续回答`,
    description: route.reason,
    reason: '专业问题由对应领域智能体回答，内容会更深入，展示模板也会贴合这个学科。',
    actionLabel: '交给专业学伴',
    route: path`/pkg-agent/agent/chat?id=${route.id}&q=${question}`,
    glyph: route.glyph,
    tone: route.tone,
  }
}
