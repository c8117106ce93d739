import { elementSteps, fiveElements, modulo } from '@/charts/calendar/stemsBranches'

interface ElementNature {
  /** The months in which it rules. */
  months: string
  direction: string
  organs: string
  care: string
  /** Its passage in 四气调神大论. */
  passage: string
}

export const elementNatures: Record<string, ElementNature> = {
  木: {
    months: '寅卯月（立春至清明）',
    direction: '东方',
    organs: '肝胆与筋目',
    care: '少熬夜，多舒展，闷气不过夜',
    passage: '春三月，此谓发陈。天地俱生，万物以荣。夜卧早起，广步于庭，被发缓形，以使志生',
  },
  火: {
    months: '巳午月（立夏至小暑）',
    direction: '南方',
    organs: '心与血脉',
    care: '午间小憩，遇事缓一口气，睡前少兴奋',
    passage: '夏三月，此谓蕃秀。天地气交，万物华实。夜卧早起，无厌于日，使志无怒',
  },
  土: {
    months: '辰未戌丑月（四季之末）',
    direction: '本地',
    organs: '脾胃与肌肉',
    care: '三餐定时，少食生冷，饭后走一走',
    passage: '是故圣人不治已病治未病，不治已乱治未乱，此之谓也。',
  },
  金: {
    months: '申酉月（立秋至寒露）',
    direction: '西方',
    organs: '肺与皮毛',
    care: '早睡早起，避烟尘，换季时防燥防寒',
    passage: '秋三月，此谓容平。天气以急，地气以明。早卧早起，与鸡俱兴，使志安宁',
  },
  水: {
    months: '亥子月（立冬至小寒）',
    direction: '北方',
    organs: '肾与骨',
    care: '睡足，护住腰脚，不久坐，不透支',
    passage: '冬三月，此谓闭藏。水冰地坼，无扰乎阳。早卧晚起，必待日光',
  },
}

/** The element so many steps on in the round of generation: 1 is its child, -1 its mother. */
export const elementAfter = (element: string, steps: number) =>
  fiveElements[modulo(fiveElements.indexOf(element) + steps, 5)]

const bonds = [
  {
    ...{ name: '比和', verb: '与*比和', score: 1 },
    wordings: ['两下同气，商量着就能办', '彼此合拍，有话当面说开就好', '气脉相通，不费多少周折'],
  },
  {
    ...{ name: '我生彼', verb: '泄*之气', score: -1 },
    wordings: [
      '是你在付出，费心费力，回报来得慢',
      '出力的多半是你，回应来得少',
      '耗的是你的精神，所得未必相称',
    ],
  },
  {
    ...{ name: '我克彼', verb: '受*所克', score: 1 },
    wordings: ['主动权在你，肯下力气便拿得住', '局面由你来定，只怕中途松劲', '事情听你调度，盯到底就有结果'],
  },
  {
    ...{ name: '彼克我', verb: '克*', score: -2 },
    wordings: ['事情压着人，硬碰容易吃亏', '压力在你这一头，要多费周旋', '受制的时候多，自己作主的时候少'],
  },
  {
    ...{ name: '彼生我', verb: '生*', score: 2 },
    wordings: ['事来就人，有人帮衬，不必强求', '助力会自己上门，接得住就好', '外面有照应，顺着走便是'],
  },
]

/**
 * How the matter stands to who asks, by what the element of the one does to that of the other. A report that says so
 * more than once asks for another wording each time.
 */
export function weighBond(own: string, other: string, wording: 0 | 1 | 2 = 0) {
  const { wordings, ...bond } = bonds[elementSteps(own, other)]
  /** `towards('世爻')` is what the other does to it: "克世爻". */
  return { ...bond, says: wordings[wording], towards: (ownName: string) => bond.verb.replace('*', ownName) }
}

/** Of 旺 相 休 囚 死, the first two. */
export const isInSeason = (state: string) => '旺相'.includes(state)
