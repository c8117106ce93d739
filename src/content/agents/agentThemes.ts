/** The colours and the character by which people know what an agent is good at. */
export interface AgentTheme {
  key: AgentThemeKey
  label: string
  glyph: string
  deep: string
  accent: string
  glow: string
  /** Text and icons on a light ground. */
  ink: string
  soft: string
  wash: string
  gradient: string
}

export type AgentThemeKey =
  | 'GUIDE'
  | 'SERVICE'
  | 'CLASSICS_READING'
  | 'POETRY_ART'
  | 'WRITING_STUDIO'
  | 'RITES_CULTURE'
  | 'LEARNING_GROWTH'
  | 'YIJING_STUDY'

const theme = (
  key: AgentThemeKey,
  label: string,
  glyph: string,
  deep: string,
  accent: string,
  glow: string,
  ink: string,
  soft: string,
  wash: string,
): [AgentThemeKey, AgentTheme] => [
  key,
  {
    key,
    label,
    glyph,
    deep,
    accent,
    glow,
    ink,
    soft,
    wash,
    gradient: `linear-gradient(145deg, ${deep}, ${accent})`,
  },
]

export const agentThemes = Object.fromEntries([
  theme(
    'GUIDE',
    '学习向导',
    '智',
    '#263D86',
    '#6D7FF2',
    'rgb(111 132 255 / 42%)',
    '#4E61C9',
    '#EBEEFF',
    '#F7F8FF',
  ),
  theme(
    'SERVICE',
    '平台服务',
    '答',
    '#174B59',
    '#2E9A9A',
    'rgb(69 197 190 / 34%)',
    '#237A7E',
    '#E5F7F5',
    '#F5FCFB',
  ),
  theme(
    'CLASSICS_READING',
    '经典研读',
    '古',
    '#073B73',
    '#168BD2',
    'rgb(79 201 255 / 44%)',
    '#12659D',
    '#E8F6FF',
    '#F5FBFF',
  ),
  theme(
    'POETRY_ART',
    '诗词艺术',
    '诗',
    '#4A176F',
    '#B640E2',
    'rgb(246 117 255 / 38%)',
    '#8930AA',
    '#F8EAFE',
    '#FEF7FF',
  ),
  theme(
    'WRITING_STUDIO',
    '文化表达',
    '国',
    '#6D1B52',
    '#E74C92',
    'rgb(255 132 194 / 40%)',
    '#A72E6A',
    '#FDEAF4',
    '#FFF8FC',
  ),
  theme(
    'RITES_CULTURE',
    '礼乐生活',
    '礼',
    '#74330B',
    '#ED8B2D',
    'rgb(255 194 92 / 42%)',
    '#A85B16',
    '#FFF1DE',
    '#FFFBF5',
  ),
  theme(
    'LEARNING_GROWTH',
    '学习成长',
    '学',
    '#075A55',
    '#16A58A',
    'rgb(68 234 202 / 38%)',
    '#0D7A69',
    '#E2F8F3',
    '#F5FCFA',
  ),
  theme(
    'YIJING_STUDY',
    '易学研习',
    '易',
    '#29276E',
    '#6C63E8',
    'rgb(142 151 255 / 46%)',
    '#514AC4',
    '#ECEBFF',
    '#F8F8FF',
  ),
]) as Readonly<Record<AgentThemeKey, AgentTheme>>

export const agentThemeKeyByLabel: Readonly<Record<string, AgentThemeKey>> = Object.fromEntries(
  Object.values(agentThemes).map(({ label, key }) => [label, key]),
)

/** The first one that finds a word decides. */
const keywords: [RegExp, AgentThemeKey][] = [
  [/闻溪|向导|学习入口/, 'GUIDE'],
  [/客服|平台服务|售后/, 'SERVICE'],
  [/诗词|诗歌|格律/, 'POETRY_ART'],
  [/写作|表达|文案|创作/, 'WRITING_STUDIO'],
  [/礼乐|礼俗|节气|文化生活/, 'RITES_CULTURE'],
  [/亲子|蒙学|规划|学习成长/, 'LEARNING_GROWTH'],
  [/周易|易经|象数|卦象|易学/, 'YIJING_STUDY'],
]

/** By a key, a label, or the words of a name or a description. */
export function classifyAgentTheme(text?: string | null): AgentTheme {
  const words = (text ?? '').trim()
  const key = Object.hasOwn(agentThemes, words) ? (words as AgentThemeKey) : undefined
  const labelled = Object.hasOwn(agentThemeKeyByLabel, words) ? agentThemeKeyByLabel[words] : undefined
  const found = key ?? labelled ?? keywords.find(([pattern]) => pattern.test(words))?.[1]
  return agentThemes[found ?? 'CLASSICS_READING']
}

/** For the style of what shows an agent: its parts take their colours from there. */
export function agentThemeVars(text?: string | null): Record<string, string> {
  const { deep, accent, glow, ink, soft, wash } = classifyAgentTheme(text)
  return {
    '--agent-deep': deep,
    '--agent-accent': accent,
    '--agent-glow': glow,
    '--agent-ink': ink,
    '--agent-soft': soft,
    '--agent-wash': wash,
  }
}
