import type { castHouseStars } from '@server/charts/engines/houses'
import { readText } from '@server/charts/engines/parameters'
import { type LifeSubject, listLifeSubjects } from '@server/charts/judgement/subjects'
import type { Claim } from '@server/charts/judgement/verdict'
import { elementSteps } from '@/charts/calendar/stemsBranches'
import { palaceDirections } from '@/charts/qimen/palaces'
import {
  chineseNumerals,
  computeYearStar,
  flyStars,
  getPeriodOfYear,
  twentyFourMountains,
  wrapNine,
} from '@/charts/xuankong/flyingStars'
import { mountainPalaces } from '@/charts/xuankong/houseChart'
import { type Chapter, toProvenance, type Writer } from './reading'

type House = ReturnType<typeof castHouseStars>

const nameStar = (star: number) => chineseNumerals[star] + ' 白黑碧绿黄白赤白紫'[star]

const patterns: Record<string, [says: string, wants: string]> = {
  旺山旺向: ['人丁与财气各得其位', '屋后有靠，门前开阔或见水'],
  双星会向: ['利财多于利人丁', '门前先见水或空地，再远处有楼有山'],
  双星会坐: ['利人丁多于利财', '屋后先有水或空地，再远处有靠'],
  上山下水: ['山星与向星都站反了位置', '后空前实，恰与常理相反，合了便不作凶论'],
  平常格局: ['旺星不在坐向两宫', '就旺星所到的方位另作安排'],
}

/** The star that is looked for, whether as mountain or facing star, what its place is good for, and that in a word. */
const subjectStars: Record<
  LifeSubject,
  { title: string; uses: [star: number, plate: 'shanStar' | 'xiangStar', says: string, short: string][] }
> = {
  career: {
    title: '书房与事业',
    uses: [
      [1, 'shanStar', '一白主名声与人缘，宜设书桌或工作位', '设书桌'],
      [4, 'shanStar', '四绿是文昌，宜放书柜，作读书写作之处', '放书柜'],
      [6, 'shanStar', '六白主权位，宜整洁明亮，不堆杂物', '整洁明亮'],
    ],
  },
  wealth: { title: '门路与财气', uses: [[8, 'xiangStar', '八白主积蓄与置业，宜通畅，不宜堵塞', '通畅']] },
  love: {
    title: '卧室与和睦',
    uses: [
      [9, 'shanStar', '九紫主喜庆，宜作两人共处的地方', '两人共处'],
      [3, 'shanStar', '三碧主争吵，不宜在此议事，陈设宜静', '安静'],
    ],
  },
  health: {
    title: '起居与安康',
    uses: [
      [2, 'shanStar', '二黑是病符，宜通风干燥，体弱的人少在此久卧', '通风干燥'],
      [5, 'shanStar', '五黄宜静不宜动，作储物最妥', '储物'],
    ],
  },
}

const starElements = ' 水土木木土金金土火'

/** What the other star of its palace does to a star. */
function readCompany({ gongs }: House, star: number, plate: 'shanStar' | 'xiangStar'): string {
  const other = gongs.find((one) => one[plate] === star)![plate === 'shanStar' ? 'xiangStar' : 'shanStar']
  const effect = [
    '与它比和，其性更显',
    '泄它的气，其性转缓',
    '受它所克，两气不和',
    '克它，其性受抑',
    '生它，其性更显',
  ]
  return `同宫的${nameStar(other)}${effect[elementSteps(starElements[star], starElements[other])]}`
}

export const writeXuankong: Writer<House> = ({ chart, body, reportType, year }) => {
  const { yuanYun: period, geJu } = chart.basicInfo
  const now = getPeriodOfYear(year)
  const [sitting, facing] = [body.shan, body.xiang].map(
    (mountain) => chart.gongs[mountainPalaces[twentyFourMountains.indexOf(String(mountain))] - 1],
  )
  const whereIs = (star: number, plate: 'shanStar' | 'xiangStar') =>
    palaceDirections[chart.gongs.find((one) => one[plate] === star)!.palace]!
  const locate = (star: number, plate: 'shanStar' | 'xiangStar') =>
    `${plate === 'shanStar' ? '山' : '向'}星${nameStar(star)}在${whereIs(star, plate)}`
  const [says, wants] = patterns[geJu]
  const [money, people] = [whereIs(now, 'xiangStar'), whereIs(now, 'shanStar')]
  const flow: Claim = [
    `当令的${locate(now, 'xiangStar')}`,
    money === '中央' ? '旺气入中，古称入囚，厅堂宜宽敞，与门窗相通' : '这里宜动：常开的门窗、走道或活水都好',
  ]
  const rest: Claim = [`当令的${locate(now, 'shanStar')}`, '这里宜静：安床、放高大的柜子都好']
  const yearly = flyStars(computeYearStar(year, 6, 1), true)
  const house = `${chineseNumerals[period]}运${body.shan}山${body.xiang}向`

  const readSubject = (about: LifeSubject): Chapter => {
    const { title, uses } = subjectStars[about]
    const claims: Claim[] = uses.map(([star, plate, use]) => [
      locate(star, plate),
      `${use}；${readCompany(chart, star, plate)}`,
    ])
    if (about === 'wealth')
      claims.unshift([
        `将旺的${locate(wrapNine(now + 1), 'xiangStar')}`,
        `是生气方，可与${money}的旺气一并引用`,
      ])
    return {
      title,
      about,
      points: uses.map(([star, plate, , short]) => `${whereIs(star, plate)}宜${short}`),
      claims,
      asks: [[`${title.slice(0, 2)}先从哪里调起？`, `${claims[0].join('：')}。`]],
    }
  }
  const subjects = listLifeSubjects(reportType).map(readSubject)

  return {
    school: '玄空飞星',
    summary: `${house}，${geJu}。${reportType === 'general' ? `如今${money}宜动，${people}宜静` : `论${subjects[0].title}，${subjects[0].points[0]}`}。`,
    provenance: toProvenance({
      宅名: readText(body, 'name'),
      坐向: `${body.shan}山${body.xiang}向`,
      元运: `${chineseNumerals[period]}运`,
      起法: body.tiGua ? '替卦' : '下卦',
    }),
    details: chart.gongs.map(
      ({ palace, shanStar, xiangStar, yunStar }) =>
        `${palaceDirections[palace]}：山星${nameStar(shanStar)}，向星${nameStar(xiangStar)}，运星${nameStar(yunStar)}。`,
    ),
    debate: {
      topic: '元运：按起盘之运，还是按当下',
      verdict: `盘按${chineseNumerals[period]}运排，旺衰按${chineseNumerals[now]}运看。`,
      reason: `宅盘在建成入住时已定，而 ${year} 年当令的是${nameStar(now)}。`,
      agreed: '理气要与门窗、道路、山水的实情合看。',
      others: [
        ['换天心的讲法', '大修或换了主人，便按那一年的元运重新起盘。'],
        ['八宅派', `不论元运，只按坐${palaceDirections[sitting.palace]}定八方吉凶。`],
      ],
    },
    chapters: [
      {
        title: '坐向与格局',
        points: [house, geJu],
        claims: [
          [
            `坐方${palaceDirections[sitting.palace]}得山星${nameStar(sitting.shanStar)}，向方${palaceDirections[facing.palace]}得向星${nameStar(facing.xiangStar)}，是${geJu}`,
            says,
          ],
          [`${geJu}要配相应的形势`, `最好是${wants}`],
          period !== now && [
            `此宅是${chineseNumerals[period]}运的盘，如今在${chineseNumerals[now]}运`,
            '格局的力量已不同于本运，眼下的旺方见下一章',
          ],
        ],
        teaching: ['山星管人丁，宜见实处、高处；向星管财，宜见空处、动处。', geJu],
        cites: [{ source: '葬经', at: '得水为上', matchedOn: [`向在${palaceDirections[facing.palace]}`] }],
        asks: [[`${geJu}算好还是不好？`, `${says}。好不好要看屋外：最好是${wants}。`]],
      },
      {
        title: '当下的旺方',
        about: 'place',
        points: [`${money}宜动，${people}宜静`],
        claims: [
          flow,
          rest,
          money === people && ['两颗旺星同到一方', '近处留空，远处放实，动静便都照顾到了'],
        ],
      },
      ...subjects,
      {
        title: '今年的方位',
        about: 'timing',
        points: [`${year} 年${nameStar(yearly[5])}入中`],
        claims: [
          [
            `流年五黄到${palaceDirections[yearly.indexOf(5)]}，二黑到${palaceDirections[yearly.indexOf(2)]}`,
            '这两处今年少动工，保持安静整洁',
          ],
          [`流年${nameStar(now)}到${palaceDirections[yearly.indexOf(now)]}`, '这一方今年可以多用'],
        ],
        teaching: ['宅盘为体，流年星为用，每年立春一换。', `${year} 年`],
      },
    ],
    limits:
      '报告只知道坐向与元运，看不到户型和屋外的形势。坐向量差几度，可能就是另一张盘；不必为此大动土木。',
  }
}
