import type { HepanSceneKey } from '@/charts/hepan/scenes'

/** The five things that are weighed, as each scene calls them. */
export const aspectLabels: Record<HepanSceneKey, string[]> = {
  marriage: ['缘分根基', '性情相投', '朝夕相处', '五行互济', '家运子嗣'],
  business: ['合作根基', '决策分工', '共事默契', '资源互补', '财运长久'],
  parent: ['亲缘根基', '性格理解', '日常教养', '助运扶持', '成长后劲'],
  friend: ['情谊根基', '志趣相投', '相处之道', '贵人互助', '情谊长久'],
}

/** How much each of them counts, of 100. */
export const aspectWeights: Record<HepanSceneKey, number[]> = {
  marriage: [15, 20, 30, 20, 15],
  business: [10, 25, 20, 25, 20],
  parent: [15, 25, 20, 25, 15],
  friend: [20, 30, 20, 15, 15],
}

export const aspectClassics = [
  { source: '渊海子平', text: '以年为根，以月为苗，以日为花，以时为果。' },
  { source: '滴天髓', text: '配合干支仔细详，定人祸福与灾祥。' },
  { source: '滴天髓', text: '支神只以冲为重，刑与穿兮动不动。' },
  { source: '滴天髓', text: '五行和者，一世无灾。' },
  { source: '子平真诠', text: '年月日时，自上而下；祖父妻子，亦自上而下。' },
]

export const sceneClassics: Record<HepanSceneKey, { source: string; quote: string; note: string }> = {
  marriage: {
    source: '滴天髓',
    quote: '夫妻因缘宿世来，喜神有意傍天财。',
    note: '夫妻以日支为宫，先看两人日支。',
  },
  business: {
    source: '滴天髓',
    quote: '何知其人富，财气通门户。',
    note: '合伙以五行互通为财路，先看所缺能否相补。',
  },
  parent: {
    source: '滴天髓',
    quote: '子女根枝一世传，喜神看与杀相连。',
    note: '子女以时柱为宫，先看两人时支。',
  },
  friend: {
    source: '滴天髓',
    quote: '兄弟谁废与谁兴，提用财神看重轻。',
    note: '同辈以月柱为宫，先看两人日干与月支。',
  },
}

/** 滴天髓 on the ten stems. */
export const stemVerses: Record<string, string> = {
  甲: '甲木参天，脱胎要火。春不容金，秋不容土。',
  乙: '乙木虽柔，刲羊解牛。怀丁抱丙，跨凤乘猴。',
  丙: '丙火猛烈，欺霜侮雪。能煅庚金，逢辛反怯。',
  丁: '丁火柔中，内性昭融。抱乙而孝，合壬而忠。',
  戊: '戊土固重，既中且正。静翕动辟，万物司命。',
  己: '己土卑湿，中正蓄藏。不愁木盛，不畏水狂。',
  庚: '庚金带煞，刚健为最。得水而清，得火而锐。',
  辛: '辛金软弱，温润而清。畏土之叠，乐水之盈。',
  壬: '壬水通河，能泄金气。刚中之德，周流不滞。',
  癸: '癸水至弱，达于天津。得龙而运，功化斯神。',
}

/** What to do about the weakest of the five. */
export const sceneAdvice: Record<HepanSceneKey, string[]> = {
  marriage: [
    '两家习惯不同，大事先与长辈通气，再定章程。',
    '一方急时另一方宜缓，争执不过夜。',
    '各留一处自己的天地，小别反增情意。',
    '共学一门新事，以所长补对方所短。',
    '家计与教养早作商量，写下来胜过记在心里。',
  ],
  business: [
    '先小人后君子，股权与退出写入契约。',
    '谁定方向、谁管执行，先分清楚再开工。',
    '固定每周一次对账与复盘，不积小怨。',
    '缺的一行请第三人来补，不必事事亲为。',
    '利润先留足周转，再谈分红。',
  ],
  parent: [
    '多讲家中旧事，让孩子知道自己从何处来。',
    '先听完再评说，同一件事只讲一遍。',
    '作息与功课立少而稳的规矩，言出必行。',
    '顺着孩子所长选一门技艺，贵在持久。',
    '放手让孩子自己做决定，也让他自己收尾。',
  ],
  friend: [
    '重逢从旧事谈起，不急于托付大事。',
    '各抒己见即可，不必求同。',
    '约定守时守信，小处见情。',
    '有所长则荐，有所短则补，不计一时得失。',
    '钱财往来宜清，情谊方能久长。',
  ],
}
