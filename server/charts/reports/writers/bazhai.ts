import type { castEightMansions } from '@server/charts/engines/houses'
import { readText } from '@server/charts/engines/parameters'
import { type LifeSubject, listLifeSubjects } from '@server/charts/judgement/subjects'
import type { Claim } from '@server/charts/judgement/verdict'
import {
  eastWestLabel,
  type Trigram,
  trigramDirections,
  type WanderingStar,
} from '@/charts/bazhai/eightMansions'
import { wanderingStarMeanings } from '@/charts/bazhai/wanderingStarMeanings'
import { citeTrigram } from './citations'
import { type Chapter, toProvenance, unstop, type Writer } from './reading'

type Mansions = ReturnType<typeof castEightMansions>

/** The star that furthers a subject, the one that harms it, and what one turns towards the first. */
const subjectStars: Record<
  LifeSubject,
  { title: string; good: WanderingStar; bad: WanderingStar; thing: string }
> = {
  career: { title: '书房与事业', good: '伏位', bad: '祸害', thing: '书桌' },
  wealth: { title: '门户与财气', good: '生气', bad: '五鬼', thing: '常坐的工作位' },
  love: { title: '卧室与和睦', good: '延年', bad: '六煞', thing: '两人的床头' },
  health: { title: '起居与安康', good: '天医', bad: '绝命', thing: '灶口或餐位' },
}

export const writeBazhai: Writer<Mansions> = ({ chart, body, reportType }) => {
  const [house, life] = [chart.zhaiGua.guaName, chart.mingGua.guaName]
  const fits = eastWestLabel(house) === eastWestLabel(life)
  const whereIn = (stars: Mansions['baFang']) => (wanted: WanderingStar) =>
    trigramDirections[stars.find(({ star }) => star === wanted)!.direction as Trigram].dir
  const [inHouse, forLife] = [whereIn(chart.baFang), whereIn(chart.mingBaFang)]
  const ownWays = (['生气', '延年', '天医', '伏位'] as const)
    .map((star) => `${forLife(star)}（${star}）`)
    .join('、')

  const readSubject = (about: LifeSubject): Chapter => {
    const { title, good, bad, thing } = subjectStars[about]
    const [helper, harmer] = [wanderingStarMeanings[good], wanderingStarMeanings[bad]]
    const own: Claim = [
      `你的${good}在${forLife(good)}`,
      `${thing}可以朝向这一方${forLife(good) === inHouse(good) ? '，宅与命在此重合，最为得力' : ''}`,
    ]
    return {
      title,
      about,
      points: [`宅的${good}在${inHouse(good)}`, own[0]],
      claims: [
        [
          `宅的${inHouse(good)}是${good}，${helper.xing}属${helper.wuxing}`,
          unstop(helper.effect + helper.yi),
        ],
        own,
        [`宅的${inHouse(bad)}是${bad}`, unstop(harmer.ji + harmer.yi)],
      ],
      teaching: [`${good}：${helper.desc}`, `${house}宅`, `${life}命`],
      asks: [
        [
          `${thing}该朝哪边？`,
          `按你的${life}命，朝${forLife(good)}，那是你的${good}方。位置不能动时，只调朝向也可以。`,
        ],
      ],
    }
  }
  const subjects = listLifeSubjects(reportType).map(readSubject)

  return {
    school: '八宅',
    summary: `${life}命住${house}宅，${fits ? '宅命相配' : '宅命不同组'}。${reportType === 'general' ? `${fits ? `大门与主卧宜取${inHouse('生气')}` : `床与书桌宜朝${forLife('生气')}`}` : subjects[0].points.join('，')}。`,
    provenance: toProvenance({
      宅主: readText(body, 'name'),
      出生: `${body.birthYear}年${body.birthMonth}月${body.birthDay}日，${body.gender}`,
      命卦: `${life}（${eastWestLabel(life)}命）`,
      宅卦: `${house}（${eastWestLabel(house)}宅）`,
    }),
    details: chart.baFang.map(
      ({ direction, star }, index) =>
        `${trigramDirections[direction as Trigram].dir}：宅为${star}，命为${chart.mingBaFang[index].star}。`,
    ),
    debate: {
      topic: '取舍：依宅，还是依命',
      verdict: '房间依宅来分，朝向依命来定。',
      reason: fits
        ? `${house}宅与${life}命同组，两边的四吉方本是同样四处。`
        : `${house}宅与${life}命不同组，吉方正好相反，只能各管一头。`,
      agreed: `坐${trigramDirections[house].dir}的屋子是${house}宅。`,
      others: [
        ['重命卦的讲法', `一概以人为主，门、床、灶都取${forLife('生气')}等本命吉方。`],
        ['以门起星的讲法', '游年星从大门所在的方位排起，不从坐山排起。'],
      ],
    },
    chapters: [
      {
        title: '宅与命',
        about: 'place',
        points: [`${eastWestLabel(house)}宅，${eastWestLabel(life)}命`],
        claims: [
          [
            `屋坐${trigramDirections[house].dir}，是${house}宅；按生年与性别，你是${life}命`,
            fits ? '两者同组，屋子的吉方也是你的吉方' : '两者不同组，不必搬家，调整床与桌的朝向即可',
          ],
          [`从${life}卦排游年`, `你的四个吉方是${ownWays}`],
          [`你的绝命在${forLife('绝命')}，五鬼在${forLife('五鬼')}`, '久坐久卧，尽量不朝这两方'],
        ],
        teaching: ['坎离震巽为东四，乾坤艮兑为西四；人与宅同组为配。', `${house}宅`, `${life}命`],
        cites: [citeTrigram(life, `命卦${life}`)],
        asks: [
          [
            '家人的命卦和我不同怎么办？',
            `大门按${house}宅取${inHouse('生气')}或${inHouse('延年')}，各人的床和书桌再按自己的命卦定朝向。`,
          ],
        ],
      },
      ...subjects,
    ],
    limits: '八宅只论坐山与命卦，不论年运，也看不到户型。采光、通风与安全，永远排在方位之前。',
  }
}
