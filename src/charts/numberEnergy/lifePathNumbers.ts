export interface LifePathInfo {
  num: number
  title: string
  keyword: string
  gift: string
  lesson: string
  positives: string[]
  negatives: string[]
  luckyColor: string
  luckyStone: string
  match: number[]
}

const table: Omit<LifePathInfo, 'num'>[] = [
  {
    title: '开创者',
    keyword: '独立·领导',
    gift: '天生带着开路的能量，独立自主、目标感强，擅长从零到一，愿意为自己的选择负全责。',
    lesson: '学会与人协作、接受帮助——不必事事一个人扛。',
    positives: ['果断', '自信', '行动力强', '有主见'],
    negatives: ['固执', '好胜', '不擅示弱'],
    luckyColor: '正红',
    luckyStone: '石榴石',
    match: [3, 5, 9],
  },
  {
    title: '协调者',
    keyword: '敏感·合作',
    gift: '天生懂得体察与调和，能听见别人没说出口的话，是团队与关系里不可少的黏合剂。',
    lesson: '学会表达自己的需要——迁就别人之前，先听听自己的心。',
    positives: ['温和', '体贴', '耐心', '擅长配合'],
    negatives: ['优柔寡断', '依赖', '多虑'],
    luckyColor: '月白',
    luckyStone: '月光石',
    match: [4, 6, 8],
  },
  {
    title: '表达者',
    keyword: '创意·表达',
    gift: '天生带着表达的光彩，语言、文字与创意信手拈来，所到之处气氛轻快起来。',
    lesson: '学会专注与收尾——把一件事做完，比开始十件事更有力量。',
    positives: ['幽默', '灵感充沛', '社交自然', '乐观'],
    negatives: ['三分钟热度', '情绪化', '散漫'],
    luckyColor: '明黄',
    luckyStone: '黄水晶',
    match: [1, 5, 7],
  },
  {
    title: '建造者',
    keyword: '稳定·秩序',
    gift: '天生善于把想法落到实处，重条理、守承诺，一砖一瓦都垒得牢靠。',
    lesson: '学会接纳变化——计划之外的路，也可能通往好风景。',
    positives: ['踏实', '自律', '有毅力', '值得信赖'],
    negatives: ['刻板', '抗拒变化', '过度谨慎'],
    luckyColor: '大地棕',
    luckyStone: '虎眼石',
    match: [2, 6, 8],
  },
  {
    title: '自由者',
    keyword: '自由·冒险',
    gift: '天生向往新鲜与远方，适应力极强，在变化之中反而最能发挥所长。',
    lesson: '学会停留与承诺——真正的自由，来自说到做到。',
    positives: ['灵活', '勇于尝试', '多才多艺', '反应快'],
    negatives: ['不安定', '冲动', '怕受束缚'],
    luckyColor: '青碧',
    luckyStone: '绿松石',
    match: [1, 3, 7],
  },
  {
    title: '守护者',
    keyword: '关怀·责任',
    gift: '天生有一颗照顾人的心，重视家庭与美感，身边的人因你而安心。',
    lesson: '学会放手与自爱——照顾别人之前，先把自己照顾好。',
    positives: ['有爱心', '有审美', '可靠', '重承诺'],
    negatives: ['控制欲', '过度牺牲', '求完美'],
    luckyColor: '藕粉',
    luckyStone: '粉晶',
    match: [2, 4, 9],
  },
  {
    title: '探索者',
    keyword: '思辨·真理',
    gift: '天生喜欢追问为什么，善于独处与钻研，能看见事物表面之下的道理。',
    lesson: '学会信任与分享——答案不只在书里，也在人与人之间。',
    positives: ['聪慧', '有洞见', '独立思考', '专注'],
    negatives: ['疏离', '多疑', '过度理性'],
    luckyColor: '黛紫',
    luckyStone: '紫水晶',
    match: [3, 5, 9],
  },
  {
    title: '掌舵者',
    keyword: '格局·成就',
    gift: '天生有掌局的气度，懂得调度资源、承担压力，能把目标变成实在的成果。',
    lesson: '学会放松与柔软——成就之外，还有值得珍惜的日常。',
    positives: ['有魄力', '组织力强', '抗压', '目标清晰'],
    negatives: ['工作狂', '强势', '得失心重'],
    luckyColor: '玄金',
    luckyStone: '金发晶',
    match: [2, 4, 6],
  },
  {
    title: '梦想家',
    keyword: '博爱·理想',
    gift: '天生心怀众人，富有同情与理想，愿意为更大的事情付出。',
    lesson: '学会立足当下——先做好眼前的小事，再去照亮远方。',
    positives: ['慈悲', '浪漫', '有感召力', '无私'],
    negatives: ['不切实际', '逃避冲突', '界限模糊'],
    luckyColor: '海蓝',
    luckyStone: '海蓝宝',
    match: [1, 6, 7],
  },
  {
    title: '启迪者（卓越数）',
    keyword: '直觉·灵感',
    gift: '11 是卓越数：兼具 2 的敏感与 1 的开创，直觉极强，常能启发和照亮身边的人。',
    lesson: '学会安住自己的心——灵感需要脚踏实地才能开花。',
    positives: ['直觉超群', '有魅力', '理想主义', '启发他人'],
    negatives: ['神经紧绷', '自我怀疑', '起伏大'],
    luckyColor: '银白',
    luckyStone: '白水晶',
    match: [2, 6, 22],
  },
  {
    title: '筑梦师（卓越数）',
    keyword: '宏图·落地',
    gift: '22 是卓越数：兼具 4 的踏实与 11 的远见，能把宏大的构想一步步建成现实。',
    lesson: '学会分段前行——再大的梦想，也由今天的一步开始。',
    positives: ['远见', '超强执行', '沉稳', '使命感'],
    negatives: ['压力山大', '求全', '大器晚成'],
    luckyColor: '赭石',
    luckyStone: '黑曜石',
    match: [4, 8, 11],
  },
  {
    title: '大爱者（卓越数）',
    keyword: '奉献·疗愈',
    gift: '33 是卓越数：兼具 6 的关怀与 3 的表达，以爱与智慧抚慰人心，影响深远。',
    lesson: '学会设立边界——给出去的爱，也要留一份给自己。',
    positives: ['疗愈力', '包容', '智慧', '奉献'],
    negatives: ['过载', '圣母倾向', '忽视自我'],
    luckyColor: '暖金',
    luckyStone: '琥珀',
    match: [6, 9, 11],
  },
]

const numbers = [1, 2, 3, 4, 5, 6, 7, 8, 9, 11, 22, 33]

export const lifePathNumbers: Record<number, LifePathInfo> = Object.fromEntries(
  table.map((info, i) => [numbers[i], { num: numbers[i], ...info }]),
)
