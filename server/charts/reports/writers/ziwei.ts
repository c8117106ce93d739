import { harmers, helpers, natureOf } from '@server/charts/engines/ziwei/readings'
import { elementNatures } from '@server/charts/judgement/elements'
import {
  type LifeSubject,
  lifeSubjects,
  listLifeSubjects,
  subjectNames,
} from '@server/charts/judgement/subjects'
import type { Claim } from '@server/charts/judgement/verdict'
import { branchElements } from '@/charts/calendar/stemsBranches'
import type { ZiweiChartView } from '@/charts/reports/chartViews'
import type { ZiweiChart, ZiweiPalace } from '@/charts/ziwei/ziweiChart'
import { citeCare } from './citations'
import { type Chapter, type Maybe, present, toProvenance, unstop, type Writer } from './reading'

/** Each major star in the palaces of career, wealth, marriage and health. */
const starsInPalaces: Record<string, string> = {
  紫微: '宜主事掌舵，不惯久居人下|财随地位而来，出手讲体面|伴侣有主见，须互相敬重|留意脾胃，应酬宜有节',
  天机: '宜企划、参谋与技术，常有调动|凭头脑取财，进出都快|伴侣机敏，想法多，要常谈心|留意肝胆与睡眠，少思虑',
  太阳: '宜公众事务、教育与传播|先有名而后有利，散财也大方|伴侣热心好强，忙在外头|留意头目与心火，忌过劳',
  武曲: '宜金融、实业与执行|正财星归位，靠实干积累|伴侣刚直寡言，情在行动里|留意肺与呼吸，防燥',
  天同: '宜服务、文娱，在和气的地方做得久|白手慢起，晚来宽裕|伴侣温和，相处如友|留意水湿与体重，多走动',
  廉贞: '宜管理、公关与法务|在竞争中得财，手续要干净|感情浓烈，爱憎分明|留意心火与血脉，少动气',
  天府: '宜行政、财务，守成而有规模|库星守财，善于储蓄置产|伴侣稳重，善理家|底子厚实，只怕吃得太好',
  太阴: '宜文职、设计与房产|细水长流，宜长期积蓄|伴侣细腻，重情调|留意阴分与情绪，睡足',
  贪狼: '宜交际、市场与才艺|机会财多，见好要收|异性缘广，定心宜迟不宜早|留意肝肾，嗜好有度',
  巨门: '宜靠口才与专业立身，如教学、律师|凭言语得财，防因财生争|容易拌嘴，话留三分|留意口咽与肠胃',
  天相: '宜辅佐、协调与审核|收入平稳，衣食不缺|伴侣端正，多由熟人牵线|留意皮肤与水道',
  天梁: '宜医药、监察与公益|财从清誉来，不宜投机|伴侣老成，爱照顾人也爱说教|小恙多能化解，仍须早查',
  七杀: '宜开拓攻坚，独当一面|财有大起落，须留后手|情来得快，各自独立才长久|留意肺与外伤，运动勿逞强',
  破军: '宜革新创业，常破旧立新|先破后成，不宜孤注一掷|不拘常格，聚散变化较多|留意肾水与耗损，张弛有度',
}

/** The palace that is read, and the two that are read beside it. */
const subjectPalaces: Record<LifeSubject, [title: string, ...palaces: string[]]> = {
  career: ['事业与名位', '官禄宫', '迁移宫', '交友宫'],
  wealth: ['财帛与家业', '财帛宫', '田宅宫', '福德宫'],
  love: ['姻缘与相处', '夫妻宫', '福德宫', '子女宫'],
  health: ['体质与调养', '疾厄宫', '福德宫', '父母宫'],
}

const palaceMatters: Record<string, string> = {
  命宫: '自身的际遇',
  兄弟宫: '手足同辈',
  夫妻宫: '感情婚姻',
  子女宫: '子女晚辈',
  财帛宫: '钱财进出',
  疾厄宫: '身体状况',
  迁移宫: '出外发展',
  交友宫: '朋友部属',
  官禄宫: '事业学业',
  田宅宫: '家宅产业',
  福德宫: '内心的安顿',
  父母宫: '长辈与文书',
}

/** What friendly stars beside it, and hostile ones, bring to a palace that is read for its own sake. */
const company: Record<string, [helped: string, harmed: string]> = {
  命宫: ['一生不缺贵人，遇事肯开口就有回应', '早年磨练多，凡事留一分余地'],
  官禄宫: ['做事有人提携，宜找准合得来的上司', '升迁多在磨练之后，职责要写在纸上'],
  财帛宫: ['求财有人帮衬，合作比单干顺手', '常有意外的开销，先留出备用的一份'],
  夫妻宫: ['姻缘多由熟人牵成，有了争执也有人劝和', '磨合的日子长些，气头上不作决定'],
  疾厄宫: ['不适时容易得到照应，早看就好得快', '劳累时旧疾易犯，体检宜按时去做'],
}

interface SubjectWords {
  /** What a major star without light means here. */
  dim: string
  /** The palace's own stem sends its 禄 to another palace, and its 忌. */
  gain: (matter: string) => string
  burden: (matter: string) => string
}

const subjectWords: Record<LifeSubject, SubjectWords> = {
  career: {
    dim: '本事要多花些年月才被看见',
    gain: (matter) => `事业一顺，先受益的是${matter}`,
    burden: (matter) => `忙起来最先牵动${matter}，宜早作安排`,
  },
  wealth: {
    dim: '进项来得慢，早年不必与人比',
    gain: (matter) => `挣来的钱用在${matter}上，最见回报`,
    burden: (matter) => `钱多为${matter}而花，每年先留出一份预算`,
  },
  love: {
    dim: '对方的好不在面上，相处久了才看得出来',
    gain: (matter) => `感情和顺时，${matter}也跟着省心`,
    burden: (matter) => `两人若有分歧，多半从${matter}说起，话要讲在前头`,
  },
  health: {
    dim: '体力不如看上去那么足，不宜硬撑',
    gain: (matter) => `精神系在${matter}上，这一头顺，身体也松快`,
    burden: (matter) => `为${matter}操心最耗神，事情再急也按时睡`,
  },
}

const brightness: Record<string, string> = { 得: '得地', 利: '得利', 平: '平和', 不: '不得地', 陷: '落陷' }

const changes: Record<string, string> = {
  禄: '缘分厚，资源容易从这里来',
  权: '你想做主，也最肯下力气',
  科: '容易得名声，遇难有人解',
  忌: '最放不下，也最容易反复，是要耐心做的功课',
}

/** The chart's palaces, and what the year of birth has transformed in them. */
function readBoard({ palaces, sihuaNote }: ZiweiChart) {
  const named = (name: string) => palaces.find((palace) => palace.name === name)!
  const from = (palace: ZiweiPalace, steps: number) => palaces[(palaces.indexOf(palace) + steps) % 12]
  /** An empty palace borrows the stars across from it. */
  const starsOf = (palace: ZiweiPalace) => (palace.majors.length ? palace : from(palace, 6)).majors
  return {
    ...{ palaces, named, from, starsOf, life: named('命宫'), body: palaces.find(({ isShen }) => isShen)! },
    transformed: sihuaNote
      .split(' · ')
      .map((note) => ({ label: note.slice(0, 4), hua: note[3], gong: note.slice(5) })),
    nameStars: (palace: ZiweiPalace) =>
      starsOf(palace)
        .map(({ name }) => name)
        .join('、'),
    locate: (palace: ZiweiPalace, { name, bright }: ZiweiPalace['majors'][number]) =>
      `${palace.name}${palace.majors.length ? '坐' : '无主星，借对宫'}${name}（${brightness[bright!] ?? bright}）`,
  }
}
type Board = ReturnType<typeof readBoard>

export const writeZiwei: Writer<ZiweiChart> = ({ chart, reportType }) => {
  const board = readBoard(chart)
  const { life, body, nameStars, transformed } = board
  const [fortune, , , trouble] = transformed
  const patterns = chart.keyNotes.find(({ label }) => label === '格局')?.text.match(/[^；（]+(?=（)/g) ?? []
  const focus = reportType !== 'general' && board.named(subjectPalaces[reportType][1])
  return {
    school: '三合派',
    summary: `命立${life.ganzhi[1]}宫，${life.majors.length ? '' : '借'}${nameStars(life)}为主。${
      focus
        ? `${focus.name}看${nameStars(focus)}，${readStar(board.starsOf(focus)[0].name, reportType)}`
        : `得力在${palaceMatters[fortune.gong]}，用心${trouble.gong === fortune.gong ? '也在此处' : `在${palaceMatters[trouble.gong]}`}`
    }。`,
    provenance: toProvenance({
      生辰: `${chart.lunarBirth}，${chart.gender}命`,
      五行局: chart.wuxingJu,
      命主身主: `${chart.mingzhu} · ${chart.shenzhu}`,
    }),
    details: chart.palaces.map(
      ({ name, ganzhi, majors, minors, daxian }) =>
        `${name}${ganzhi}（${daxian}）：${[...majors.map((star) => star.name), ...minors].join('、') || '空宫'}。`,
    ),
    debate: {
      topic: '主线：看星曜，还是看四化',
      verdict: `以命宫${nameStars(life)}为体，${trouble.gong}的化忌为用。`,
      reason: `星曜定人的底色，四化指出力气往哪里去；这一盘${trouble.label}落在${trouble.gong}。`,
      agreed: `命宫在${life.ganzhi}，身宫落${body.name}。`,
      others: [
        ['飞星派', `不重庙陷，先看命宫${life.ganzhi[0]}干：${describeFlight(board, life, '忌')}。`],
        ['中州派', `须把${nameStars(life)}连同三方作一个星系来读，不单论一星。`],
      ],
    },
    chapters: [
      readLife(board, patterns),
      readChanges(board),
      ...listLifeSubjects(reportType).map((subject) => readSubject(board, subject)),
      reportType !== 'general' && readNeighbours(board, reportType),
      readPeriods(board),
    ],
    limits: '命宫随时辰而移，差一个时辰便是另一张盘。闰月与子时的取法各家不同，本盘以二十三点换日。',
    view: drawBoard(chart, board, patterns),
  }
}

const readStar = (star: string, subject: LifeSubject) =>
  starsInPalaces[star].split('|')[lifeSubjects.indexOf(subject)]

/** The palace to which a palace's stem sends one of the transformations, and the star that carries it. */
function findFlight({ palaces }: Board, { feihua }: ZiweiPalace, hua: string) {
  const { star, target } = feihua!.find((one) => one.hua === hua)!
  return { star, name: palaces[target].name }
}

function describeFlight(board: Board, palace: ZiweiPalace, hua: string): string {
  const { star, name } = findFlight(board, palace, hua)
  return name === palace.name ? `${star}在本宫自化${hua}` : `${star}化${hua}入${name}`
}

function readCompany({ name, minors }: ZiweiPalace): Maybe<Claim>[] {
  const [helped, harmed] = [helpers, harmers].map((stars) =>
    minors.filter((star) => stars.includes(star)).join('、'),
  )
  const [help, harm] = company[name] ?? [
    `${palaceMatters[name]}上不缺帮手`,
    `${palaceMatters[name]}上波折多一些，宜把余地留宽`,
  ]
  return [helped && [`${name}得${helped}同宫`, help], harmed && [`${name}见${harmed}`, harm]]
}

function readLife(board: Board, patterns: string[]): Chapter {
  const { life, body, starsOf, nameStars, locate, from } = board
  return {
    title: '命宫与性情',
    about: 'nature',
    points: [`${nameStars(life)}主命`, `身宫落${body.name}`, ...patterns.map((name) => `成${name}格`)],
    claims: [
      ...starsOf(life).map((star): Claim => [locate(life, star), `为人${natureOf(star)}`]),
      ...readCompany(life),
      [`身宫落在${body.name}`, `中年以后，心力渐渐归到${palaceMatters[body.name]}上`],
      [
        `三方会${nameStars(from(life, 4))}与${nameStars(from(life, 8))}`,
        '它们分管做事与求财，是命宫的左右手',
      ],
    ],
    teaching: [
      '命宫为体，三方四正为用；星在庙旺则显其长，落陷则显其短。',
      `命宫${life.ganzhi}`,
      nameStars(life),
    ],
    asks: [
      [
        '我在外面给人什么印象？',
        `这看迁移宫的${nameStars(from(life, 6))}：${starsOf(from(life, 6)).map(natureOf).join('；')}。`,
      ],
    ],
  }
}

function readChanges({ transformed }: Board): Chapter {
  const [fortune, , , trouble] = transformed
  return {
    title: '生年四化',
    about: 'advice',
    points: [`禄在${fortune.gong}，忌在${trouble.gong}`],
    claims: transformed.map(({ label, hua, gong }) => [
      `${label}在${gong}`,
      `在${palaceMatters[gong]}上${changes[hua]}`,
    ]),
    teaching: [
      '生年天干使四颗星化禄、权、科、忌：禄是缘，权是力，科是名，忌是执。',
      fortune.label,
      trouble.label,
    ],
    asks: [
      [
        '化忌是不是很不好？',
        `化忌不是判词。${trouble.label}在${trouble.gong}，是说你对${palaceMatters[trouble.gong]}格外在意，越在意越容易用力过头；可以借${fortune.gong}的禄来缓它。`,
      ],
    ],
  }
}

function readSubject(board: Board, subject: LifeSubject): Chapter {
  const [title, name] = subjectPalaces[subject]
  const palace = board.named(name)
  const stars = board.starsOf(palace)
  const dim = stars.filter(({ bright }) => '不陷'.includes(bright!)).map((star) => star.name)
  const element = branchElements[palace.ganzhi[1]]
  const [gain, burden] = ['禄', '忌'].map((hua) => findFlight(board, palace, hua).name)
  const words = subjectWords[subject]
  return {
    title,
    about: subject,
    points: [`${name}在${palace.ganzhi}，看${board.nameStars(palace)}`],
    claims: [
      ...stars.map((star): Claim => [board.locate(palace, star), readStar(star.name, subject)]),
      dim.length > 0 && [`${dim.join('、')}在此失辉`, words.dim],
      ...board.transformed
        .filter(({ gong }) => gong === name)
        .map(({ label, hua }): Claim => [`本宫有${label}`, changes[hua]]),
      ...readCompany(palace),
      [
        `宫干${palace.ganzhi[0]}使${describeFlight(board, palace, '禄')}`,
        gain === name ? '好处来得容易，也散得容易' : words.gain(palaceMatters[gain]),
      ],
      [
        `又使${describeFlight(board, palace, '忌')}`,
        burden === name ? '难处多半出在自己的反复，贵在有始有终' : words.burden(palaceMatters[burden]),
      ],
      subject === 'health' && [
        `疾厄宫在${palace.ganzhi[1]}，属${element}`,
        `平日宜${elementNatures[element].care}`,
      ],
    ],
    teaching: [
      `论${subjectNames[subject]}以${name}为主，兼看对宫${board.from(palace, 6).name}；本宫无主星则借对宫。`,
      name + palace.ganzhi,
    ],
    cites: [subject === 'health' && citeCare(element, `疾厄宫属${element}`)],
    asks: [
      [
        `${subjectNames[subject]}上的助力和牵绊各在哪里？`,
        `看${name}宫干${palace.ganzhi[0]}的四化：${describeFlight(board, palace, '禄')}，是助力所在；${describeFlight(board, palace, '忌')}，是牵绊所在。`,
      ],
    ],
  }
}

function readNeighbours(board: Board, subject: LifeSubject): Chapter {
  const [, main, ...others] = subjectPalaces[subject]
  return {
    title: '旁参两宫',
    points: others.map((name) => `${name}管${palaceMatters[name]}`),
    claims: others
      .map(board.named)
      .flatMap((palace) => [
        ...board
          .starsOf(palace)
          .map(
            (star): Claim => [
              board.locate(palace, star),
              `对待${palaceMatters[palace.name]}，你的路数是${natureOf(star)}`,
            ],
          ),
        ...readCompany(palace),
      ]),
    teaching: [`一宫不独断：${main}之外，还要参看${others.join('与')}。`, ...others],
  }
}

function readPeriods(board: Board): Maybe<Chapter> {
  const { palaces, nameStars, starsOf } = board
  const period = palaces.find(({ currentDaxian }) => currentDaxian)
  const year = palaces.find(({ liunian }) => liunian)
  const firstAge = ({ daxian }: ZiweiPalace) => Number.parseInt(daxian, 10)
  const now = period ?? board.life
  const next = palaces.find((palace) => firstAge(palace) === firstAge(now) + 10)
  const readPeriod = (palace: ZiweiPalace): Claim => [
    `${palace.daxian} 岁大限行${palace.name}，见${nameStars(palace)}`,
    `这十年围着${palaceMatters[palace.name]}转，行事的基调是${natureOf(starsOf(palace)[0])}`,
  ]
  return {
    title: '大限与流年',
    about: 'timing',
    points: [`${now.daxian} 岁行${now.name}`, year && `${year.liunian}年太岁入${year.name}`],
    claims: [
      readPeriod(now),
      [
        `限干${now.ganzhi[0]}使${describeFlight(board, now, '禄')}、${describeFlight(board, now, '忌')}`,
        '禄到之处可以进取，忌到之处先求不失',
      ],
      year && [
        `${year.liunian}年太岁入${year.name}，见${nameStars(year)}`,
        `这一年的事多从${palaceMatters[year.name]}上起`,
      ],
      next && readPeriod(next),
    ],
    teaching: ['大限十年一宫，行到哪一宫，那一宫便是这十年的命宫。', `大限${now.daxian}`],
    asks: present([next && ['下一个十年有什么不同？', `${unstop(readPeriod(next).join('：'))}。`]]),
  }
}

/** The branches as they lie on the board, row by row; a dot is the centre. */
const boardBranches = '巳午未申辰..酉卯..戌寅丑子亥'

function drawBoard(
  chart: ZiweiChart,
  { life, body, from, transformed }: Board,
  geShi: string[],
): ZiweiChartView {
  const triad = [0, 4, 6, 8].map((steps) => from(life, steps))
  return {
    ...{ wuXingJu: chart.wuxingJu, mingGongZhi: life.ganzhi[1], shenGong: body.name, geShi },
    siHua: transformed.map(({ label, gong }) => ({ label, gong })),
    grid: [...boardBranches].map((zhi) => {
      const palace = chart.palaces.find(({ ganzhi }) => ganzhi[1] === zhi)
      if (!palace) return {}
      return {
        ...{ zhi, gan: palace.ganzhi[0], name: palace.name, daXian: palace.daxian, isShen: palace.isShen },
        main: palace.majors.map(({ name }) => name),
        assist: palace.minors.filter((star) => !harmers.includes(star)),
        sisha: palace.minors.filter((star) => harmers.includes(star)),
        isMing: palace === life,
        inSanFang: triad.includes(palace),
      }
    }),
  }
}
