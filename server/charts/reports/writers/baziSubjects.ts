import { godNatures } from '@server/charts/baziSayings'
import type { Balance, GodGroup } from '@server/charts/judgement/baziBalance'
import { elementAfter, elementNatures } from '@server/charts/judgement/elements'
import type { LifeSubject } from '@server/charts/judgement/subjects'
import type { Claim } from '@server/charts/judgement/verdict'
import type { ServerBaziChart, ServerFlowYear } from '@/charts/bazi/serverChart'
import { peachBlossomOf } from '@/charts/calendar/spirits'
import { clashOf, combinationOf, fiveElements } from '@/charts/calendar/stemsBranches'
import { citeCare } from './citations'
import type { Chapter, Maybe } from './reading'

export interface Life {
  chart: ServerBaziChart
  balance: Balance
  isMale: boolean
  /** This year and the nine after it, as far as the luck cycles reach. */
  years: ServerFlowYear[]
}

/** Where a group of gods stands, and what that says; or that it is not to be seen. */
function readGroup(
  { balance }: Life,
  group: GodGroup,
  says: Record<'helps' | 'weighs' | 'lacks', string>,
): Claim {
  const places = balance.locate(group)
  if (!places.length) return [`天干与地支本气都不见${group}`, says.lacks]
  const helps = balance.helps(balance.elementOfGroup(group))
  return [
    `${group}见于${places.join('、')}，${helps ? '正是喜用' : '不在喜用之列'}`,
    says[helps ? 'helps' : 'weighs'],
  ]
}

const withStar = ({ chart }: Life, name: string, says: string): Maybe<Claim> =>
  chart.shenSha.some((star) => star.name === name) && [`命带${name}`, says]

const spouseGroup = ({ isMale }: Life): GodGroup => (isMale ? '财星' : '官杀')

function readCareer(life: Life): Chapter {
  const { chart, balance } = life
  const god = chart.geJu.name.slice(0, 2)
  const { work } = godNatures[god] ?? godNatures[god === '建禄' ? '比肩' : '劫财']
  const prefersOwn = balance.isStrong && balance.shareOf('食伤') >= balance.shareOf('官杀')
  return {
    title: '事业与名位',
    points: [`所长在${work}`, prefersOwn ? '宜凭本事自立' : '宜依托平台'],
    claims: [
      [`月令取${chart.geJu.name}`, `做事的路数偏于${work}，在这类事上最容易被人看见`],
      readGroup(life, '官杀', {
        helps: '责任越明确越出成绩，值得争取职位与名分',
        weighs: '位子带来的压力不小，接担子之前先问清权限和帮手',
        lacks: '不靠头衔立身，受不得层层管束，以专业说话更自在',
      }),
      readGroup(life, '印星', {
        helps: '学历、资质和师长是你的台阶，进修不会白费',
        weighs: '容易准备太久、出手太迟，学到七分就该去做',
        lacks: '少有现成的靠山，本事多半是在事上磨出来的',
      }),
      withStar(life, '驿马', '走动之中有机会，外派、出差、换城市都不必怕'),
      withStar(life, '将星', '遇事镇得住场，适合带人'),
    ],
    teaching: ['论事业先看格局，再看官杀与印：官杀是职责，印是凭借，身能任之才算自己的。', chart.geJu.name],
    asks: [
      [
        '我适合自己干，还是在平台上做？',
        `你${balance.strength}，食伤占 ${balance.shareOf('食伤')}%，官杀占 ${balance.shareOf('官杀')}%。${prefersOwn ? '担得起事，又是才艺重于约束，有了稳定的客源便可自立' : '借平台的名分与章法，比单打独斗省力'}。`,
      ],
    ],
  }
}

function readWealth(life: Life): Chapter {
  const { balance } = life
  const share = balance.shareOf('财星')
  const bearing = balance.isStrong
    ? share >= 15
      ? '身财两停，挣得来也守得住，可以主动经营'
      : '力气有余而财源偏窄，要紧的是多开一条路'
    : share >= 25
      ? '财多身弱，机会看得见却接不过来，宜合伙分担，忌借贷扩张'
      : '宜取稳定的收入，先养本事，再求规模'
  return {
    title: '财帛与经营',
    points: [bearing.split('，')[0], `财星属${balance.elementOfGroup('财星')}`],
    claims: [
      [`日主${balance.strength}，财星占 ${share}%`, bearing],
      readGroup(life, '财星', {
        helps: '对钱有感觉，求财本身就能带动别的事',
        weighs: '为钱操心的时候多，进项越大越要留足周转',
        lacks: '钱不是追来的，把名声和手艺做好，财随其后',
      }),
      readGroup(life, '食伤', {
        helps: '食伤能生财，作品与点子就是本钱',
        weighs: '想法多而耗神，挑一两样做深才见钱',
        lacks: '少了生财的源头，宜靠积累，不宜靠新花样',
      }),
      balance.shareOf('比劫') >= 35 && [
        `比劫占到 ${balance.shareOf('比劫')}%`,
        '分财的人多，合伙先立字据，借钱量力而行',
      ],
    ],
    teaching: [
      '我克者为财。身强方能任财；食伤是财的源头，比劫是分财的人。',
      balance.strength,
      `财星 ${share}%`,
    ],
    asks: [
      [
        '我能不能做风险大的投资？',
        `盘上只看得出担不担得起：你${balance.strength}，${bearing}。具体的标的，盘上没有答案。`,
      ],
    ],
  }
}

function readLove(life: Life): Chapter {
  const { chart, isMale } = life
  const { zhi, zhiShiShen } = chart.siZhu.ri
  const { liuChong, liuHe, sanXing, liuHai } = chart.fenXiTiShi
  const touching = (ties: string[]) => ties.filter((tie) => tie.slice(0, 3).includes(zhi)).join('、')
  const [clash, bond, friction] = [touching(liuChong), touching(liuHe), touching([...sanXing, ...liuHai])]
  const { partner } = godNatures[zhiShiShen]
  return {
    title: '姻缘与相处',
    points: [`夫妻宫坐${zhiShiShen}`, clash ? '宫位逢冲，贵在磨合' : '宫位不逢冲，根基安稳'],
    claims: [
      [`日支${zhi}是夫妻宫，坐${zhiShiShen}`, `与你走得长的人多半${partner}`],
      readGroup(life, spouseGroup(life), {
        helps: `这是${isMale ? '妻' : '夫'}星，伴侣是你的助力，成家之后反而更顺`,
        weighs: `这是${isMale ? '妻' : '夫'}星，你在感情里用力多，别把对方的事全揽过来`,
        lacks: `${isMale ? '妻' : '夫'}星不显，缘分多等岁运引出，迟一些不是坏事`,
      }),
      clash && [`夫妻宫逢${clash}`, '聚少离多或意见相左的时候难免，各有一块自己的天地反而长久'],
      bond && [`夫妻宫见${bond}`, '两人的事常与家人亲友连在一起，要分清内外'],
      friction && [`夫妻宫带${friction}`, '怕的不是大事，是小事积怨，有话当天说'],
      withStar(life, '桃花', '人缘好，容易被人留意，分寸要自己拿'),
    ],
    teaching: ['日支为夫妻宫；男以财为妻星，女以官杀为夫星。宫看相处，星看缘分。', `日支${zhi}`],
    asks: [
      [
        '什么样的人和我合得来？',
        `夫妻宫${zhi}坐${zhiShiShen}，合得来的人${partner}。${zhi}与${combinationOf(zhi)}相合，但合婚要看两张全盘，不能只凭属相。`,
      ],
    ],
  }
}

function readHealth({ balance: { shares, climate }, chart }: Life): Chapter {
  const [weakest, , , , strongest] = fiveElements.toSorted((one, other) => shares[one] - shares[other])
  const pressed = elementAfter(strongest, 2)
  const { organs, care, months } = elementNatures[weakest]
  return {
    title: '体质与调养',
    points: [`${strongest}最旺，${weakest}最弱`, `留意${organs}`],
    claims: [
      [`${weakest}只占 ${shares[weakest]}%，五行中最弱`, `传统上对应${organs}，平日宜${care}`],
      [
        `${strongest}占 ${shares[strongest]}%，旺则克${pressed}`,
        pressed === weakest
          ? '最弱的一行恰又受克，更要养在平时'
          : `劳累时${elementNatures[pressed].organs}也易受牵连`,
      ],
      climate && [
        `生于${chart.siZhu.yue.zhi}月`,
        climate === '火' ? '局气偏寒，宜多晒太阳、常活动' : '局气偏燥热，宜多饮水、少辛辣',
      ],
    ],
    teaching: ['五行配五脏，太过与不及都算偏。这是取象，不是诊断。', `${weakest}弱`, `${strongest}旺`],
    cites: [citeCare(weakest, `${weakest}最弱`)],
    asks: [
      [
        '哪个季节要格外注意？',
        `${weakest}最弱，在克它的${elementNatures[elementAfter(weakest, 3)].months}最吃力；${months}则是调养的好时候。身体不适请以医生的话为准。`,
      ],
    ],
  }
}

export const subjectReaders: Record<LifeSubject, (life: Life) => Chapter> = {
  career: readCareer,
  wealth: readWealth,
  love: readLove,
  health: readHealth,
}

/** What a year does to one side of a life, if anything. */
export function readYear(
  life: Life,
  subject: LifeSubject,
  { ganZhi: [gan, zhi] }: ServerFlowYear,
): Maybe<string> {
  const { groupOf, feared } = life.balance
  const day = life.chart.siZhu.ri.zhi
  const brings = (group: GodGroup) => [gan, zhi].some((character) => groupOf(character) === group)
  const signs: Record<LifeSubject, [boolean, string][]> = {
    career: [
      [brings('官杀'), '官杀到位，职责与名分有变，是争取位置的年头'],
      [brings('印星'), '印星到位，利进修、考证、得人引荐'],
      [zhi === clashOf(life.chart.siZhu.yue.zhi), '冲动月令，环境易变，去留早作打算'],
    ],
    wealth: [
      [
        brings('财星'),
        life.balance.isStrong ? '财星到位而身能任，宜主动经营' : '财星到位而身弱，进得多出得也多，量力而为',
      ],
      [brings('食伤'), '食伤生财，新本事、新产品可以变现'],
      [brings('比劫'), '比劫到位，有人帮也有人分，账目要清'],
    ],
    love: [
      [zhi === combinationOf(day), '合入夫妻宫，关系容易定下来'],
      [zhi === clashOf(day), '冲动夫妻宫，单身者有变化，有伴者多体谅'],
      [brings(spouseGroup(life)), '配偶星出现，感情的事会摆到眼前'],
      [zhi === peachBlossomOf(day), '逢桃花，交游转多'],
    ],
    health: [
      [zhi === clashOf(day), '冲日支，奔波劳碌，起居要有常'],
      [brings(groupOf(feared)), `忌神${feared}加重，少透支，按时体检`],
    ],
  }
  return signs[subject].find(([holds]) => holds)?.[1]
}
