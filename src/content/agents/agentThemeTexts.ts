import { type AgentTheme, type AgentThemeKey, classifyAgentTheme } from './agentThemes'

/** What an agent of a theme says of itself, of its tasks and of its answers. */
export interface AgentThemeTexts {
  modeLabel: string
  welcome: string
  quickQuestions: string[]
  taskTitle: string
  taskHint: string
  tasks: { label: string; description: string }[]
  answerKicker: string
  answerTitle: string
  detailOpen: string
  detailClose: string
  nextLabel: string
  nextText: string
}

export const agentThemeTexts: Readonly<Record<AgentThemeKey, AgentThemeTexts>> = {
  GUIDE: {
    modeLabel: '文脉导航图',
    welcome:
      '你好，我是闻溪，平台官方国学学习向导。告诉我你的兴趣、基础和可用时间，我会把合适的内容、工具与专业学伴串成一条清晰路线。',
    quickQuestions: [
      '我第一次学国学，从哪里开始',
      '按每周两小时制定经典阅读路线',
      '帮我选择适合的专业智能体',
    ],
    taskTitle: '先找到你的起点',
    taskHint: '少问一步，少走弯路',
    tasks: [
      { label: '识兴趣', description: '确认你真正想读懂什么' },
      { label: '定节奏', description: '按时间拆成可完成任务' },
      { label: '找学伴', description: '匹配对应领域专业智能体' },
    ],
    answerKicker: '闻溪导航笺',
    answerTitle: '为你铺一条学习路',
    detailOpen: '展开完整路线',
    detailClose: '收起完整路线',
    nextLabel: '下一站',
    nextText: '选择一个方向后，我会带你进入对应内容或专业学伴。',
  },
  SERVICE: {
    modeLabel: '服务解决单',
    welcome:
      '你好，我是平台智能客服。请告诉我遇到的具体问题，我会先给可执行的处理步骤；需要人工处理时，也会明确告诉你入口。',
    quickQuestions: ['账号登录遇到问题', '查询课程退款流程', '我要投诉或举报'],
    taskTitle: '快速解决问题',
    taskHint: '说明页面、时间和现象会更快',
    tasks: [
      { label: '定位', description: '确认问题发生的页面与场景' },
      { label: '处理', description: '给出按顺序可执行步骤' },
      { label: '升级', description: '必要时引导人工或投诉入口' },
    ],
    answerKicker: '服务处理单',
    answerTitle: '先按这几步处理',
    detailOpen: '展开完整说明',
    detailClose: '收起完整说明',
    nextLabel: '仍未解决',
    nextText: '补充截图或错误提示，我会继续定位并提供人工处理入口。',
  },
  CLASSICS_READING: {
    modeLabel: '句读知识卡',
    welcome: '把想读懂的古文、典故或成语发给我。我会按“原文—句读—释词—白话—出处”整理成一张易读知识卡。',
    quickQuestions: ['帮我断句并翻译这段古文', '查一条典故的原始出处', '解释一个古字在原文中的意思'],
    taskTitle: '从哪里开始',
    taskHint: '粘贴原文即可，不必先整理',
    tasks: [
      { label: '句读', description: '标点、分层并梳理语气' },
      { label: '释词', description: '解释古今异义与关键字' },
      { label: '溯源', description: '核对出处、版本与语境' },
    ],
    answerKicker: '句读知识卡',
    answerTitle: '先看白话要点',
    detailOpen: '展开逐句释义',
    detailClose: '收起逐句释义',
    nextLabel: '继续研读',
    nextText: '可选一句继续追问字词、章法或历史语境。',
  },
  POETRY_ART: {
    modeLabel: '诗境赏析卡',
    welcome: '发来一首诗词或你的仿作。我会从意象、声律、用典与时代背景入手，让赏析更有画面。',
    quickQuestions: ['赏析这首诗的意象和情感', '帮我检查格律与押韵', '陪我仿写一首同题诗'],
    taskTitle: '选择一种读法',
    taskHint: '赏析与仿写使用不同模板',
    tasks: [
      { label: '观意象', description: '看见诗中的景、物与情' },
      { label: '听声律', description: '理解节奏、押韵和转折' },
      { label: '学仿写', description: '给范式、修改与理由' },
    ],
    answerKicker: '诗境赏析卡',
    answerTitle: '先入诗境',
    detailOpen: '展开格律与用典',
    detailClose: '收起格律与用典',
    nextLabel: '下一步',
    nextText: '可以继续看某一意象，也可以按同一格律试写一句。',
  },
  WRITING_STUDIO: {
    modeLabel: '国风写作台',
    welcome: '告诉我用途、读者和语气，再贴上草稿。我会给出简洁版、典雅版，并说明每一处关键修改。',
    quickQuestions: ['帮我润色一封家书', '把这段话改得典雅但易懂', '为活动写一段国风开场'],
    taskTitle: '先确定写作任务',
    taskHint: '用途越清楚，成稿越贴合',
    tasks: [
      { label: '定语气', description: '庄重、温暖或清雅' },
      { label: '出双稿', description: '简洁版与典雅版对照' },
      { label: '讲修改', description: '说明措辞与典故依据' },
    ],
    answerKicker: '国风写作方案',
    answerTitle: '先看推荐成稿',
    detailOpen: '展开修改说明',
    detailClose: '收起修改说明',
    nextLabel: '继续打磨',
    nextText: '补充使用场景或目标读者，我可以再调整语气与篇幅。',
  },
  RITES_CULTURE: {
    modeLabel: '礼俗生活指南',
    welcome: '说说你的节日、待客或家礼场景。我会区分传统制度、地方习俗与当代做法，给出可执行的文化方案。',
    quickQuestions: ['这个节俗最早从哪里来', '家庭待客有哪些得体做法', '设计一个节气亲子活动'],
    taskTitle: '把传统放回生活',
    taskHint: '不渲染禁忌，尊重地域差异',
    tasks: [
      { label: '讲来历', description: '厘清传统与历史语境' },
      { label: '辨差异', description: '区分地域与时代做法' },
      { label: '给方案', description: '转化为现代生活步骤' },
    ],
    answerKicker: '礼俗生活指南',
    answerTitle: '先看当代用法',
    detailOpen: '展开传统来历',
    detailClose: '收起传统来历',
    nextLabel: '因地制宜',
    nextText: '补充地区、人数和场合后，可进一步细化流程。',
  },
  LEARNING_GROWTH: {
    modeLabel: '学习路线图',
    welcome: '告诉我你的兴趣、基础和每周时间。我会把经典阅读拆成书目、周任务、复习卡和可完成的里程碑。',
    quickQuestions: ['帮我制定四周入门计划', '孩子几岁适合读这本蒙学', '把这章变成亲子互动问答'],
    taskTitle: '搭一条走得下去的路',
    taskHint: '轻量、可执行、能复盘',
    tasks: [
      { label: '定目标', description: '明确兴趣与学习成果' },
      { label: '排节奏', description: '按时间拆成每周任务' },
      { label: '做复盘', description: '用问答卡检查理解' },
    ],
    answerKicker: '学习路线图',
    answerTitle: '先看本周起步',
    detailOpen: '展开完整计划',
    detailClose: '收起完整计划',
    nextLabel: '持续学习',
    nextText: '完成一周后告诉我反馈，我会调整后续难度与节奏。',
  },
  YIJING_STUDY: {
    modeLabel: '易学研习笔记',
    welcome: '选择卦名、卦辞或一个象数概念。我会从经传文本、爻位结构与历代注解入手，只做经典研习与思维训练。',
    quickQuestions: ['带我读懂一个卦的结构', '解释卦辞与象传的关系', '给我一道象数思维练习'],
    taskTitle: '从文本进入易学',
    taskHint: '专注经典结构，不作个人结果预测',
    tasks: [
      { label: '识卦象', description: '观察上下卦与爻位关系' },
      { label: '读经传', description: '对照卦爻辞与象传' },
      { label: '练思维', description: '分析变量、关系与变化' },
    ],
    answerKicker: '易学研习笔记',
    answerTitle: '先看卦理提要',
    detailOpen: '展开经传与注家',
    detailClose: '收起经传与注家',
    nextLabel: '继续研习',
    nextText: '可以继续选一爻细读，或做一道结构化思维练习。',
  },
}

export function agentThemeCopy(agent: {
  type?: string
  name?: string
  description?: string
}): AgentThemeTexts & { theme: AgentTheme } {
  const theme = classifyAgentTheme([agent.type, agent.name, agent.description].filter(Boolean).join(' '))
  return { ...agentThemeTexts[theme.key], theme }
}
