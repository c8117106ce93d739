import { practitionerId } from '@server/base/accounts'
import {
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

export interface CatalogueLesson {
  id: string
  title: string
  /** Seconds. */
  duration: number
  freeTrial: boolean
}

export interface CatalogueCourse {
  id: string
  title: string
  intro: string
  teacherId: string
  categoryLevel1: string
  /** Yuan; 0 is free. */
  price: number
  originalPrice?: number
  studentCount: number
  /** What a feed says about it. */
  reason?: string
  lessons: CatalogueLesson[]
  createdAt: string
}

type Given = Omit<CatalogueCourse, 'id' | 'lessons' | 'createdAt'> & {
  /** Title and minutes of each; the first is free to try. */
  lessons: [title: string, minutes: number][]
}

const firstId = 1001

function makeCourse({ lessons, ...given }: Given, index: number): CatalogueCourse {
  const id = String(firstId + index)
  return {
    ...given,
    id,
    lessons: lessons.map(([title, minutes], position) => ({
      id: `${id}-${position + 1}`,
      title,
      duration: minutes * 60,
      freeTrial: position === 0,
    })),
    createdAt: daysAgo(2 + index * 9),
  }
}

const rows: Given[] = [
  {
    title: '子平入门十二讲',
    intro: '从“欲识三元万法宗”一句读起',
    teacherId: practitionerId,
    categoryLevel1: '易经命理',
    price: 199,
    originalPrice: 299,
    studentCount: 3268,
    reason: '名师新课',
    lessons: [
      ['天干地支：时间的二十二个字', 28],
      ['四柱怎么排，节气为什么是门槛', 34],
      ['藏干与月令', 31],
      ['十神不是十个神', 36],
      ['日主强弱的三把尺', 33],
      ['用神：先问所缺，再问所喜', 38],
    ],
  },
  {
    title: '《论语》一百则',
    intro: '每天一则，十分钟，读给自己听',
    teacherId: guHuaizhi.id,
    categoryLevel1: '国学经典',
    price: 0,
    studentCount: 18_420,
    reason: '免费共读',
    lessons: [
      ['学而时习之：“习”是鸟数飞', 11],
      ['吾日三省吾身', 10],
      ['君子不器', 12],
      ['温故而知新', 9],
      ['朝闻道，夕死可矣', 13],
    ],
  },
  {
    title: '周易六十四卦精读',
    intro: '不背断语，从卦象看一个处境怎样展开',
    teacherId: chengBoheng.id,
    categoryLevel1: '易经命理',
    price: 365,
    originalPrice: 498,
    studentCount: 5210,
    reason: '一卦一讲',
    lessons: [
      ['乾：六条龙的一生', 42],
      ['坤：履霜，坚冰至', 40],
      ['屯：万事起头难在哪里', 37],
      ['蒙：匪我求童蒙', 35],
      ['需：等，也是一种行动', 36],
      ['讼：终凶的官司', 34],
    ],
  },
  {
    title: '唐诗里的长安',
    intro: '带着三十首诗，走一遍一百零八坊',
    teacherId: zhouWanqing.id,
    categoryLevel1: '诗词歌赋',
    price: 99,
    studentCount: 2764,
    lessons: [
      ['朱雀大街的清晨', 24],
      ['曲江宴：春风得意马蹄疾', 27],
      ['乐游原上的黄昏', 22],
      ['灞桥折柳', 25],
    ],
  },
  {
    title: '二十四节气养藏',
    intro: '一年二十四课，到了那天才开讲',
    teacherId: luZhibai.id,
    categoryLevel1: '中医养生',
    price: 168,
    originalPrice: 198,
    studentCount: 6120,
    reason: '应时而学',
    lessons: [
      ['冬至：一阳来复', 30],
      ['小寒：大雁北乡', 26],
      ['大寒：水泽腹坚', 28],
      ['立春：东风解冻', 31],
    ],
  },
  {
    title: '颜体楷书五十日',
    intro: '每天一个字，从《多宝塔》的横画开始',
    teacherId: wuLi.id,
    categoryLevel1: '书法国画',
    price: 129,
    studentCount: 1985,
    lessons: [
      ['执笔：五指各有其职', 18],
      ['横：藏头护尾', 21],
      ['竖：悬针与垂露', 20],
      ['捺：一波三折', 23],
    ],
  },
  {
    title: '宋人点茶',
    intro: '七汤点注，从候汤讲到咬盏',
    teacherId: suMing.id,
    categoryLevel1: '茶道香道',
    price: 88,
    studentCount: 1436,
    lessons: [
      ['《大观茶论》读器', 22],
      ['炙茶、碾茶、罗茶', 26],
      ['七汤：每一注都有去处', 33],
    ],
  },
  {
    title: '罗盘三十六层',
    intro: '自天池到二十八宿，一层一层认下去',
    teacherId: qingnang.id,
    categoryLevel1: '易经命理',
    price: 258,
    studentCount: 1670,
    lessons: [
      ['天池：先把针放稳', 19],
      ['二十四山从哪里来', 32],
      ['三针三盘的官司', 35],
      ['实地：量一座旧宅', 41],
    ],
  },
  {
    title: '古琴入门：从《仙翁操》开始',
    intro: '识减字谱，右手八法，三个月弹成一曲',
    teacherId: heYiqin.id,
    categoryLevel1: '书法国画',
    price: 299,
    studentCount: 842,
    lessons: [
      ['坐姿与定弦', 25],
      ['抹挑勾剔', 34],
      ['散、按、泛三种声音', 30],
      ['《仙翁操》全曲', 38],
    ],
  },
  {
    title: '《史记》人物十二传',
    intro: '看司马迁怎样写失败的人',
    teacherId: guHuaizhi.id,
    categoryLevel1: '历史哲学',
    price: 158,
    studentCount: 2310,
    lessons: [
      ['项羽：不肯过江东', 39],
      ['伯夷：天道无亲', 33],
      ['李广：桃李不言', 36],
      ['刺客：士为知己者死', 41],
    ],
  },
  {
    title: '《道德经》八十一章导读',
    intro: '王弼注与帛书本对着读',
    teacherId: chengBoheng.id,
    categoryLevel1: '国学经典',
    price: 128,
    originalPrice: 168,
    studentCount: 7390,
    lessons: [
      ['道可道：断句之争', 29],
      ['上善若水', 24],
      ['为学日益，为道日损', 27],
    ],
  },
  {
    title: '家礼：冠婚丧祭的今天',
    intro: '朱子《家礼》里，哪些还能用',
    teacherId: guHuaizhi.id,
    categoryLevel1: '传统礼仪',
    price: 68,
    studentCount: 530,
    lessons: [
      ['称谓：怎样叫人不出错', 21],
      ['一场不闹的婚礼', 28],
      ['清明祭扫的次序', 24],
    ],
  },
  {
    title: '奇门遁甲：从排盘到断事',
    intro: '拆补定局，九宫八门逐一落位',
    teacherId: practitionerId,
    categoryLevel1: '易经命理',
    price: 398,
    originalPrice: 588,
    studentCount: 1280,
    reason: '进阶',
    lessons: [
      ['阴遁阳遁，十八局', 35],
      ['值符值使跟着时辰走', 37],
      ['八门的性情', 32],
      ['一盘出行的例子', 44],
    ],
  },
  {
    title: '《千字文》亲子共读',
    intro: '一千个字不重样，一家人一起认',
    teacherId: zhouWanqing.id,
    categoryLevel1: '国学经典',
    price: 0,
    studentCount: 9870,
    lessons: [
      ['天地玄黄', 8],
      ['寒来暑往', 8],
      ['云腾致雨', 9],
    ],
  },
  {
    title: '《黄帝内经》四时调神',
    intro: '只讲一篇，讲透“春夏养阳，秋冬养阴”',
    teacherId: luZhibai.id,
    categoryLevel1: '中医养生',
    price: 49,
    studentCount: 3150,
    lessons: [
      ['春三月，此谓发陈', 22],
      ['夏三月，此谓蕃秀', 21],
      ['秋三月，此谓容平', 20],
      ['冬三月，此谓闭藏', 23],
    ],
  },
  {
    title: '宋词十家',
    intro: '从柳永的井水边，到蒋捷的客舟中',
    teacherId: zhouWanqing.id,
    categoryLevel1: '诗词歌赋',
    price: 118,
    studentCount: 1920,
    lessons: [
      ['柳永：今宵酒醒何处', 27],
      ['苏轼：也无风雨也无晴', 30],
      ['李清照：这次第', 28],
    ],
  },
]

export const courses = keep((): CatalogueCourse[] => rows.map(makeCourse))
