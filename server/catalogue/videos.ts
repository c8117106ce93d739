import { practitionerId } from '@server/base/accounts'
import {
  banshan,
  chengBoheng,
  guHuaizhi,
  heYiqin,
  luZhibai,
  qingnang,
  suMing,
  wuLi,
  zhouWanqing,
} from '@server/base/authors'
import { daysAgo, keep } from '@server/base/records'

export interface CatalogueVideo {
  id: string
  title: string
  intro: string
  authorId: string
  /** Seconds. */
  duration: number
  tags: string[]
  playCount: number
  likeCount: number
  createdAt: string
}

type Row = [
  title: string,
  intro: string,
  author: { id: string },
  duration: number,
  tags: string[],
  plays: number,
  likes: number,
]

const firstId = 3001

const rows: Row[] = [
  [
    '罗盘二十四山，一分钟看懂',
    '八干、十二支、四维卦，绕一圈正好',
    qingnang,
    65,
    ['罗盘', '入门'],
    86_200,
    5310,
  ],
  ['永字八法，慢动作', '侧勒努趯策掠啄磔，一笔一停', wuLi, 92, ['书法'], 54_900, 4120],
  ['一滴墨在水里走了多远', '松烟与油烟，同一碗清水', wuLi, 38, ['笔墨', '慢看'], 120_400, 9860],
  [
    '地支六合怎么记：左手五根手指',
    '子丑相连，往上数就是',
    { id: practitionerId },
    74,
    ['八字'],
    43_300,
    2980,
  ],
  ['宋人点茶：第七汤，雪沫浮盏', '筅起处，咬盏不退', suMing, 118, ['点茶'], 38_700, 3505],
  ['雨夜弹《良宵引》', '伞在门外，琴在灯下', heYiqin, 186, ['古琴', '夜读'], 29_100, 2740],
  ['朝闻道，夕死可矣：孔子在急什么', '先看清“闻”的是哪一个字', guHuaizhi, 83, ['论语'], 67_500, 4890],
  ['冬至数九：画一枝梅，八十一瓣', '每日一瓣，染完便是春天', luZhibai, 56, ['节气', '九九图'], 98_600, 8030],
  ['三枚铜钱，六次，一个卦', '字为二，背为三，自下而上', chengBoheng, 97, ['周易', '问卦'], 71_800, 4460],
  ['天没亮的寺，抄经的人已经坐下了', '只有翻纸的声音', banshan, 142, ['抄经', '慢看'], 33_900, 3180],
  ['杜甫《登高》为什么被称作七律第一', '八句皆对，却听不出来', zhouWanqing, 128, ['唐诗'], 25_600, 1990],
  ['灶台对着门，先别急着拆', '一扇半帘，一盆绿植，够了', qingnang, 71, ['家居'], 49_200, 2210],
  ['怎样读一张线装书的版心', '鱼尾、象鼻、刻工姓名', guHuaizhi, 88, ['古籍'], 14_300, 1120],
  ['炭火煮雪水，听它由蟹眼到鱼眼', '一沸、二沸、三沸', suMing, 104, ['茶事', '慢看'], 56_100, 4670],
]

export const videos = keep((): CatalogueVideo[] =>
  rows.map(([title, intro, author, duration, tags, playCount, likeCount], index) => ({
    id: String(firstId + index),
    title,
    intro,
    authorId: author.id,
    duration,
    tags,
    playCount,
    likeCount,
    createdAt: daysAgo(1 + index * 2),
  })),
)
