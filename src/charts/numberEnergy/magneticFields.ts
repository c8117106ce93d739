export interface MagneticFieldStar {
  name: string
  alias: string
  nature: '吉' | '平' | '煞'
  keyword: string
  trait: string
  weights: EnergyWeights
}

export interface EnergyWeights {
  wealth: number
  health: number
  noble: number
  career: number
}

export const magneticFieldStars: Record<string, MagneticFieldStar> = {
  天医: {
    name: '天医',
    alias: '财富磁场',
    nature: '吉',
    keyword: '厚德载物',
    trait: '组合中带天医气场的人，往往心思单纯、乐于助人，人缘与财缘相伴而来，理财上偏向稳健积累。',
    weights: { wealth: 3, health: 2, noble: 1, career: 1 },
  },
  生气: {
    name: '生气',
    alias: '贵人磁场',
    nature: '吉',
    keyword: '生机盎然',
    trait: '组合中带生气气场的人，多半开朗随和、乐观知足，走到哪里都容易遇见愿意伸手相助的人。',
    weights: { wealth: 1, health: 1, noble: 3, career: 1 },
  },
  延年: {
    name: '延年',
    alias: '事业磁场',
    nature: '吉',
    keyword: '刚毅担当',
    trait: '组合中带延年气场的人，责任心强、有主见，能扛事也能服众，凡事亲力亲为，须留意别把自己累着。',
    weights: { wealth: 1, health: 1, noble: 1, career: 3 },
  },
  伏位: {
    name: '伏位',
    alias: '蓄势磁场',
    nature: '平',
    keyword: '静水流深',
    trait: '伏位是等待与蓄力的气场，性格上偏谨慎保守、耐心持重，善守成，转变需要外力推动。',
    weights: { wealth: 1, health: 1, noble: 1, career: 1 },
  },
  绝命: {
    name: '绝命',
    alias: '冒险磁场',
    nature: '煞',
    keyword: '敢想敢为',
    trait: '绝命是敢拼敢闯的气场，反应快、目标感强，机会来时出手果断，得失起落也大，宜留足退路。',
    weights: { wealth: 1, health: 0, noble: 0, career: 1 },
  },
  五鬼: {
    name: '五鬼',
    alias: '才智磁场',
    nature: '煞',
    keyword: '鬼才多变',
    trait: '五鬼是点子极多的气场，思路新奇、学得快，适合策划与创意，只是想法变得也快，贵在专注到底。',
    weights: { wealth: 0, health: 0, noble: 1, career: 1 },
  },
  六煞: {
    name: '六煞',
    alias: '人际磁场',
    nature: '煞',
    keyword: '八面玲珑',
    trait: '六煞是细腻敏感的气场，善解人意、懂得应酬，异性缘与服务缘俱佳，情绪起伏时宜给自己留些清静。',
    weights: { wealth: 1, health: 0, noble: 2, career: 0 },
  },
  祸害: {
    name: '祸害',
    alias: '口才磁场',
    nature: '煞',
    keyword: '能言善辩',
    trait: '祸害是靠嘴吃饭的气场，口才出众、直率敢言，宜讲授与销售，话到嘴边慢半拍，便能少许多是非。',
    weights: { wealth: 0, health: 0, noble: 0, career: 2 },
  },
}

const starPairs: Record<string, string> = {
  天医: '13 31 68 86 49 94 27 72',
  生气: '14 41 67 76 39 93 28 82',
  延年: '19 91 78 87 34 43 26 62',
  伏位: '11 22 33 44 55 66 77 88 99',
  绝命: '12 21 69 96 48 84 37 73',
  五鬼: '18 81 79 97 36 63 24 42',
  六煞: '16 61 47 74 38 83 29 92',
  祸害: '17 71 89 98 46 64 23 32',
}

/** The star of two digits. A pair of a 5 and another digit has none. */
export const starByPair = new Map(
  Object.entries(starPairs).flatMap(([star, pairs]) =>
    pairs.split(' ').map((pair): [string, string] => [pair, star]),
  ),
)
