import { fellows } from '@server/base/fellows'
import { comments, type StoredComment } from '@server/content/comments'
import { findRoom, roomTarget } from '@server/live/rooms/rooms'

/** With an answer of the host, it is a question. */
type Said = [minute: number, text: string, answer?: string]

const talks: Record<string, Said[]> = {
  6006: [
    [6, '我老家村口也是一座桥、一棵大樟树，原来不是巧合'],
    [
      21,
      '门前的塘为什么是半圆的？',
      '直的一边让出门前的坪，弯的一边朝外，像学宫前的泮池。村里人还有一说：月满则亏，留一半给子孙。',
    ],
    [38, '下雨天站在天井边上，一定很好听'],
    [
      56,
      '两次量出来差了五度，信哪一次？',
      '都先别信。附近多半有铁门或钢筋，退开几步，沿中轴线再量，三次相近才算数。',
    ],
  ],
  6007: [
    [22, '原来“东坡”真的是一块坡地'],
    [
      44,
      '《寒食雨》那么苦，《定风波》那么旷达，哪个才是真的他？',
      '都是。两篇同写在元丰五年的春天。旷达不是不苦，是苦过之后还肯往前走。',
    ],
    [67, '他游的赤壁，是打仗的那一处吗？', '一般认为不是。他自己也留了余地，词里写的是“人道是”。'],
    [90, '听到“但少闲人如吾两人者耳”，想给老朋友打个电话'],
  ],
  6008: [
    [8, '罗了三遍，才知道自己以前的粉有多粗'],
    [27, '家里只有抹茶，能拿来练吗？', '能，练手正合适。先用一点点水调成膏，没有干粉了再添汤。'],
    [50, '第一次打出不散的沫，手腕酸了也值'],
  ],
  6010: [
    [9, '正月初一以后、立春以前出生，算哪一年？', '排八字算上一年。年柱在立春交节的那一刻才换，与春节无关。'],
    [25, '把“生我、我生”画成箭头，一下就清楚了'],
    [
      43,
      '盘里有七杀，是不是很不好？',
      '它只是一个名字：克日主，而且阴阳相同。好不好要看全局，单凭一个字下不了结论。',
    ],
    [78, '三例都推对了，第一次没有查表'],
  ],
  6011: [
    [19, '出生到交节正好十天，几岁起运？', '三天折一年，一天折四个月，所以是三岁四个月。'],
    [40, '“大运是季节，流年是天气”，这句记下了'],
    [61, '回头对了十年，有合的也有不合的，都记在本子上'],
  ],
  6014: [
    [20, '“离中虚，坎中满”，念两遍就画出来了'],
    [
      47,
      '天在上、地在下，为什么反而是否卦？',
      '天气上升，地气下沉，各走各的，就不相交了。泰卦倒过来，二气才碰得上。',
    ],
    [72, '终于知道“九五之尊”的九五在哪儿了'],
  ],
  6015: [
    [
      17,
      '三十四是怎么来的？',
      '辰年是五，加十二月、十七日，共三十四，作上卦。再加申时的九，四十三，作下卦。',
    ],
    [35, '四十三除六余一，所以初爻动，跟上了'],
    [58, '喜欢最后这一段，方法讲清楚，也不神化它'],
  ],
  6016: [
    [12, '上次看房只顾着屋里，忘了楼下就是垃圾站'],
    [
      26,
      '夏天看房，怎么知道冬天晒不晒得到？',
      '冬天太阳低，影子长得多。看南边那栋楼有多高、离多远，再问问同层的老住户。',
    ],
    [49, '先讲常识再讲讲究，这样的课听着踏实'],
  ],
}

function growTalk(roomId: string, talk: Said[]): StoredComment[] {
  const room = findRoom(roomId)
  if (!room?.startTime) return []
  const start = Date.parse(room.startTime)
  const say = (id: string, userId: string, content: string, seconds: number) => ({
    ...roomTarget(room),
    id,
    userId,
    content,
    createdAt: new Date(start + seconds * 1000).toISOString(),
    oldLikes: 0,
    isPinned: false,
  })
  return talk.flatMap(([minute, text, answer], index) => {
    const id = `${roomId}-said-${index + 1}`
    const seconds = minute * 60 + text.length
    const said = say(id, fellows[(Number(roomId) * 3 + index * 7) % fellows.length].id, text, seconds)
    return answer
      ? [said, { ...say(`${id}-answer`, room.hostId, answer, seconds + 40), parentId: id }]
      : [said]
  })
}

comments.sow(() => Object.entries(talks).flatMap(([roomId, talk]) => growTalk(roomId, talk)))
