import {
  calligrapherId,
  classicistId,
  memberId,
  merchantId,
  poetId,
  practitionerId,
  readerId,
  stationMasterId,
} from '@server/base/accounts'
import { banshan, chengBoheng, guHuaizhi, wuLi, zhouWanqing } from '@server/base/authors'
import { landscape } from '@server/catalogue/landscape'
import { type ChatTarget, toConversationId } from '@/platform/chat/chatService'
import { makeStanding, type Standing, type StoredMessage, toGroupId } from './messageRecord'

/** A line that begins with "/" is a picture. */
type Line = [minutesAgo: number, fromId: string, said: string]

interface Talk {
  /** Two people, or the circle whose group it is. */
  among: [string, string] | string
  lines: Line[]
  /** How many of the last lines the reader has not seen, and how the reader keeps it. */
  unread?: number
  kept?: Partial<Standing>
}

const hours = 60
const days = 24 * hours

const talks: Talk[] = [
  {
    among: [readerId, classicistId],
    unread: 2,
    kept: { isPinned: true },
    lines: [
      [
        21 * hours,
        readerId,
        '周老师，“学而时习之”的“习”，我一直当作温习讲。可温习功课，实在说不上有多高兴。',
      ],
      [
        20 * hours,
        classicistId,
        '朱注说：“习，鸟数飞也。”是小鸟一遍一遍试着飞。你想想，它是在背书，还是在长本事？',
      ],
      [20 * hours - 3, readerId, '是长本事。那就近于练习、实行了，学的东西用上了身，所以才“说”。'],
      [20 * hours - 4, readerId, '那“时”呢？是时时，还是按时？'],
      [
        26,
        classicistId,
        '两说都有。朱子作“时时”讲，王肃作“以时”讲，即在合适的时候。不必急着选一个，先看哪一说让你读得通。',
      ],
      [25, classicistId, '“习”字问得好，明早晨读我细讲。'],
    ],
  },
  {
    among: [readerId, poetId],
    unread: 1,
    lines: [
      [2 * days, readerId, '苏老师，社课的《鹧鸪天》卡在过片了。两个三字句，怎么对都像标语。'],
      [
        2 * days - 40,
        poetId,
        '读小山的“从别后，忆相逢”。六个字没有一个生僻，也不求工，只是把时间往前推了一步。',
      ],
      [2 * days - 42, poetId, '过片是换一口气，不是亮本事的地方。你先用白话写出下片要说的事，再往里收。'],
      [2 * days - 50, readerId, '明白了，我是先有对子，后找意思，弄反了。'],
      [3 * hours + 1, poetId, '今早湖上有雾，拍给你。写不出来的时候，就先看一会儿。'],
      [3 * hours, poetId, landscape('morning-lake')],
    ],
  },
  {
    among: [readerId, practitionerId],
    lines: [
      [30 * hours, readerId, '沈老师，家里只记得我是“快吃午饭的时候”生的，这样能排盘吗？'],
      [29 * hours, practitionerId, '能排，但要排两张。十一点是巳时与午时的分界，“快吃午饭”正好骑在上面。'],
      [
        29 * hours - 2,
        practitionerId,
        '出生地也要紧。钟表走的是东经一百二十度的时间，往西每一度，太阳晚四分钟。',
      ],
      [29 * hours - 9, readerId, '在成都。那要晚一个多小时了。'],
      [
        28 * hours,
        practitionerId,
        '是，所以多半是巳时。先找找出生证明，找不到就两张都留着，不要凭哪张好看来定。',
      ],
    ],
  },
  {
    among: [readerId, merchantId],
    lines: [
      [3 * days, readerId, '掌柜好。抄小楷，松烟和油烟选哪一种？'],
      [
        3 * days - 25,
        merchantId,
        '松烟色乌，不反光，看久了眼睛不累；油烟黑亮，层次多，画画的人更喜欢。抄经用松烟就好。',
      ],
      [3 * days - 26, merchantId, '磨完记得把墨锭擦干，别立在砚台上，胶会粘住砚面。'],
      [3 * days - 40, readerId, '多谢，上一方砚就是这样伤的。'],
    ],
  },
  {
    among: [readerId, memberId],
    lines: [
      [5 * days, memberId, '抄到《蒹葭》了。三章只换几个字，抄着抄着就串行。'],
      [
        5 * days - 6,
        readerId,
        '记住露水就不会串：“白露为霜”“白露未晞”“白露未已”，天一点点亮起来，人还在水边。',
      ],
      [5 * days - 8, memberId, '原来是一个早晨！我一直当成三段副歌。改天带给你看。'],
    ],
  },
  {
    among: [memberId, calligrapherId],
    lines: [
      [9 * hours, memberId, '顾老师，每天只有一刻钟，是多写几个字，还是盯着一个字写？'],
      [8 * hours, calligrapherId, '盯着一个。写一遍，对着帖找出一处不像，再写。找不出来了，才换下一个。'],
    ],
  },
  {
    among: '103',
    unread: 3,
    kept: { isPinned: true },
    lines: [
      [5 * hours, classicistId, '今日一章：“默而识之，学而不厌，诲人不倦，何有于我哉？”先读三遍，再说话。'],
      [5 * hours - 4, memberId, '“识”是读 zhì 吧？记住的意思。'],
      [
        5 * hours - 6,
        guHuaizhi.id,
        '是，音志，默默记在心里。也有人照本音读，当作“知”讲，不过多数注家取前一说。',
      ],
      [
        5 * hours - 9,
        readerId,
        '末一句我拿不准：是“这对我有什么难的”，还是“这些我哪一样做到了”？意思正相反。',
      ],
      [
        4 * hours,
        classicistId,
        '@林砚 两种读法都有人主张。朱子取后一种，看作自谦的话。同篇还有“抑为之不厌，诲人不倦”，那里孔子却是自认的，可以对着想。',
      ],
      [4 * hours - 3, zhouWanqing.id, '我教书以后才觉得，三件里最难的是“不倦”。'],
      [48, stationMasterId, '周六读书会改到下午两点，地方不变。带上自己的本子，哪家的注都行。'],
    ],
  },
  {
    among: '105',
    unread: 3,
    kept: { isMuted: true },
    lines: [
      [10 * hours, banshan.id, '今早墨总是洇，是纸的事还是墨的事？'],
      [
        10 * hours - 12,
        wuLi.id,
        '先在纸角点一滴清水。马上化开是生宣，抄小楷要换熟一些的；不化，就是墨磨得太淡。',
      ],
      [10 * hours - 20, banshan.id, '化开了。拿错了纸，冤枉墨一早上。'],
      [6 * hours, calligrapherId, '周日细批，请把写坏的那张也交上来。好的看不出毛病，坏的才有得讲。'],
    ],
  },
  {
    among: '106',
    lines: [
      [27 * hours, readerId, '今日值日，读谦卦。《象》曰：“地中有山，谦。”山本该在地上，这里却藏在地中。'],
      [27 * hours - 15, chengBoheng.id, '要紧的是先得有山。心里没有东西而退让，那不叫谦。'],
      [27 * hours - 18, practitionerId, '六爻非吉即利，六十四卦里少见。'],
      [26 * hours, chengBoheng.id, '明日豫卦，正是谦卦倒过来。两卦连着读。'],
    ],
  },
  {
    among: '101',
    lines: [
      [
        7 * hours,
        memberId,
        '《子平真诠》说“八字用神，专求月令”，可别的书又拿扶抑日主的那个字叫用神，越读越乱。',
      ],
      [
        7 * hours - 20,
        practitionerId,
        '是同名异指。这本书里的用神，近于今天说的格局。读哪本书，就先用哪本书的定义，周三拿一个例子两边各走一遍。',
      ],
    ],
  },
]

const timeOf = (minutesAgo: number) => Date.now() - minutesAgo * 60_000

/** Whom this person writes to in a talk. */
const targetOf = ({ among }: Talk, userId: string): ChatTarget =>
  typeof among === 'string'
    ? { type: 'GROUP', id: toGroupId(among) }
    : { type: 'C2C', id: among.find((id) => id !== userId)! }

export const firstMessages = (): StoredMessage[] =>
  talks.flatMap((talk, place) =>
    talk.lines.map(([minutesAgo, fromId, said], index) => ({
      id: `first-${place}-${index}`,
      fromId,
      to: targetOf(talk, fromId),
      sentAt: timeOf(minutesAgo),
      ...(said.startsWith('/') ? { image: { url: said, width: 640, height: 360 } } : { text: said }),
    })),
  )

/** Whoever has spoken in a talk has read it, but for what the reader has still to see. */
export const firstStandings = (): Standing[] =>
  talks.flatMap((talk) => {
    const { among, lines, unread = 0, kept } = talk
    const people = new Set([...lines.map(([, fromId]) => fromId), ...(unread ? [readerId] : [])])
    return [...(typeof among === 'string' ? people : among)].map((userId) => {
      const isReader = userId === readerId
      const [minutesAgo] = lines.at(isReader ? -1 - unread : -1)!
      const readUpTo = timeOf(minutesAgo - 0.5)
      return makeStanding(userId, toConversationId(targetOf(talk, userId)), {
        readUpTo,
        ...(isReader && kept),
      })
    })
  })

/** By circle. */
export const firstNotices: Partial<Record<string, string>> = {
  101: '群里只谈读书的疑问。命例请发到圈子里，并隐去姓名。',
  103: '每日六点半领读，本周读《述而》。引文请注明篇名，引注请写明注家。',
  105: '日课发到圈子里，群里只问笔墨纸砚。晚十点以后请勿刷屏。',
  106: '值日的人先贴卦辞与《象》，大家再说话。',
}
