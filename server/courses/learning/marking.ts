import { splitSentences } from '@server/ai/compose'

interface Merit {
  isIn(answer: string, pictures: number): boolean
  praise: string
  advice: string
}

const merits: Merit[] = [
  {
    isIn: (answer) => /[“「《]/.test(answer),
    praise: '能引原文为据',
    advice: '下次把所据的原文引出来，议论才有着落',
  },
  {
    isIn: (answer) => /比如|譬如|例如|有一次|我曾/.test(answer),
    praise: '举得出实例',
    advice: '下次添一个自己经历的例子，道理才算落到身上',
  },
  {
    isIn: (answer) => /？|但是|然而|不过/.test(answer),
    praise: '肯往反面多想一步',
    advice: '不妨再问自己一句：什么时候这个道理不成立',
  },
  {
    isIn: (answer, pictures) => answer.length >= 200 || pictures > 0,
    praise: '功夫下得足',
    advice: '意思还可以再展开一层',
  },
]

/** What the teacher says: from 80 points, and four more for each merit. */
export function markAnswer(answer: string, pictures: number): { score: number; feedback: string } {
  const shown = merits.filter((merit) => merit.isIn(answer, pictures))
  const lacking = merits.find((merit) => !shown.includes(merit))
  const ownWords = answer.replace(/“[^”]*”|「[^」]*」/g, '“”')
  const sentence = splitSentences(ownWords)
    .map((one) => one.trim().replace(/[。！？]$/, ''))
    .find((one) => one.length >= 8 && one.length <= 40 && !/[“「《]/.test(one))
  const remarks = [
    sentence ? `「${sentence}」这一句，是你自己的体会` : '作业读过了',
    shown.map(({ praise }) => praise).join('，'),
    lacking?.advice ?? '照这样读下去就好',
  ]
  return { score: 80 + shown.length * 4, feedback: `${remarks.filter(Boolean).join('。')}。` }
}
