import { keep } from '@server/base/records'

export interface CatalogueAgent {
  id: string
  name: string
  /** A theme of the app's agents. */
  type: string
  /** What the theme is called. */
  category: string
  description: string
  /** Something to ask it. */
  question: string
}

const rows: [name: string, type: string, category: string, description: string, question: string][] = [
  [
    '古籍句读助手',
    'CLASSICS_READING',
    '经典研读',
    '断句、释词、通译与出处核对，把难读古文拆成可理解的知识卡',
    '“民可使由之不可使知之”怎样断句？',
  ],
  [
    '诗词鉴赏导师',
    'POETRY_ART',
    '诗词艺术',
    '从意象、声律、用典和时代背景，逐层陪你读一首诗',
    '“红杏枝头春意闹”，闹字好在哪里？',
  ],
  [
    '典故溯源官',
    'CLASSICS_READING',
    '经典研读',
    '核对原始出处、历史语境与今天的正确用法',
    '“七月流火”说的是天热吗？',
  ],
  [
    '国风写作陪练',
    'WRITING_STUDIO',
    '文化表达',
    '家书、序言、祝词，先给简洁版，再给典雅版',
    '替我给外婆写一段八十寿辞',
  ],
  [
    '礼乐生活顾问',
    'RITES_CULTURE',
    '礼乐生活',
    '分清历史制度、地方习俗与今天能用的做法',
    '登门拜访长辈，带什么不失礼？',
  ],
  [
    '节气生活家',
    'RITES_CULTURE',
    '礼乐生活',
    '把物候、诗句、民俗与一家人的周末连在一起',
    '冬至这天可以和孩子做些什么？',
  ],
  [
    '亲子蒙学伴读',
    'LEARNING_GROWTH',
    '学习成长',
    '按孩子年龄讲故事、认字、提问，一次十分钟',
    '五岁孩子怎样开始读《三字经》？',
  ],
  [
    '国学学习规划师',
    'LEARNING_GROWTH',
    '学习成长',
    '按兴趣、基础和可用时间，制定经典阅读路线与每周学习计划',
    '每天半小时，半年能读完四书吗？',
  ],
  [
    '易经卦象研习官',
    'YIJING_STUDY',
    '易学研习',
    '对照卦爻辞与象传，讲清一卦的结构，也讲干支与命理常识',
    '复卦为什么说“七日来复”？',
  ],
  [
    '象数思维训练师',
    'YIJING_STUDY',
    '易学研习',
    '把象数化成变量、关系与变化条件，每天一道练习',
    '给我一道取象的小题',
  ],
]

/** The app knows these ids: its guide sends people to them by the subject of their question. */
export const agents = keep((): CatalogueAgent[] =>
  rows.map(([name, type, category, description, question], index) => ({
    id: `b1000001-0000-0000-0000-${String(index + 1).padStart(12, '0')}`,
    name,
    type,
    category,
    description,
    question,
  })),
)
