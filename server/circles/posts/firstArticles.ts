import { geomancerId, merchantId, practitionerId, readerId } from '@server/base/accounts'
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
import { daysAgo } from '@server/base/records'
import { landscape } from '@server/catalogue/landscape'
import { buildArticleHtml } from '@/ui/richText/articleText'
import { type Article, makeArticle } from './articleRecord'

type Row = Pick<Article, 'id' | 'title' | 'excerpt' | 'authorId' | 'circleId' | 'tags'> &
  Partial<Pick<Article, 'layout' | 'visibility' | 'isPushHome'>> & {
    oldViews: number
    /** Of the whole text, for the cards of the feeds. */
    minutes: number
    /** The first paragraph, which a search reads. The rest lies in `texts`. */
    opening: string
    pictures?: string[]
    recommends?: [type: string, targetId: string][]
  }

const rows: Row[] = [
  {
    id: '2001',
    title: '冬至：最长的夜，为何说“一阳生”',
    excerpt: '复卦五阴在上，一阳在下。古人把最深的夜，读成了开头。',
    authorId: luZhibai.id,
    circleId: '109',
    tags: ['节气', '周易'],
    oldViews: 12_640,
    minutes: 5,
    recommends: [
      ['COURSE', '1005'],
      ['PRODUCT', '5020'],
      ['PRODUCT', '5017'],
    ],
    isPushHome: true,
    opening:
      '冬至这天，太阳直射南回归线，北半球白昼最短。若只看天色，这是一年里最没有指望的时候。可《易》以复卦配十一月：五个阴爻底下，悄悄生出一个阳爻。',
  },
  {
    id: '2002',
    title: '“学而时习之”的“习”，是小鸟在练翅膀',
    excerpt: '把“习”解成复习，孔子这句话就只剩下一半。',
    authorId: guHuaizhi.id,
    circleId: '103',
    tags: ['经典', '论语'],
    oldViews: 8905,
    minutes: 5,
    recommends: [
      ['COURSE', '1002'],
      ['PRODUCT', '5006'],
    ],
    opening:
      '《说文》：“习，数飞也。”雏鸟站在巢边，一次次扇动翅膀，跌下来，再爬上去。字的上半是“羽”，写的就是这件事。',
  },
  {
    id: '2003',
    title: '排八字之前，先把这三件事问清楚',
    excerpt: '出生地、节气、子时。错一样，后面的话都不必说了。',
    authorId: practitionerId,
    circleId: '101',
    tags: ['命理', '八字', '入门'],
    oldViews: 15_320,
    minutes: 4,
    recommends: [
      ['PAIPAN', 'bazi'],
      ['COURSE', '1001'],
    ],
    isPushHome: true,
    opening:
      '第一问出生在哪里。钟表走的是东经一百二十度的时间，乌鲁木齐的正午，太阳还在东边。差一个时辰，时柱便换了。',
  },
  {
    id: '2004',
    title: '一张《兰亭序》，三百二十四个字，二十个“之”',
    excerpt: '王羲之那天喝了酒，醒来再写，怎么也写不出第二张。',
    authorId: wuLi.id,
    circleId: '105',
    tags: ['书法'],
    oldViews: 6730,
    minutes: 5,
    layout: 'FEATURE',
    recommends: [['PRODUCT', '5002']],
    opening:
      '永和九年三月初三，四十二人坐在水边，酒杯漂到谁面前，谁就作诗。作不出的罚酒三斗，王献之就是其中一个，那年他九岁。',
  },
  {
    id: '2005',
    title: '旧宅看什么：门、灶、床，最后才是罗盘',
    excerpt: '先用脚走一遍，再用眼看一遍，针是拿来核对的。',
    authorId: qingnang.id,
    circleId: '104',
    tags: ['堪舆', '入门'],
    oldViews: 9470,
    minutes: 4,
    recommends: [
      ['COURSE', '1008'],
      ['PRODUCT', '5009'],
    ],
    opening:
      '《阳宅三要》只讲三样：门、主、灶。门管进出，主是睡觉的地方，灶管吃。三处安顿了，一家人的日子便顺了大半。',
  },
  {
    id: '2006',
    title: '苏轼在黄州种的那块地，叫东坡',
    excerpt: '五十亩旧营地，瓦砾满地。他在那里学会了看天吃饭。',
    authorId: zhouWanqing.id,
    circleId: '108',
    tags: ['诗词', '苏轼'],
    oldViews: 11_200,
    minutes: 5,
    pictures: ['dongpo-field', 'dongpo-river', 'dongpo-rain'],
    recommends: [
      ['COURSE', '1016'],
      ['CIRCLE', '112'],
    ],
    opening:
      '元丰三年，四十五岁的苏轼到黄州，官衔是团练副使，不得签书公事。一家二十余口，米价再便宜也不够吃。朋友替他求来城东一片荒了的营地。',
  },
  {
    id: '2007',
    title: '泡一杯不苦的茶，只需要少等十秒',
    excerpt: '水温、茶量、时间，三样里最便宜的是时间。',
    authorId: suMing.id,
    circleId: '107',
    tags: ['茶事', '入门'],
    oldViews: 5260,
    minutes: 3,
    recommends: [['PRODUCT', '5013']],
    opening:
      '茶苦，多半不是茶的错。盖碗一百一十毫升，岩茶八克，沸水冲下去，数到五就可以倒。第二泡、第三泡也是五秒，第四泡起，每次多等五秒。',
  },
  {
    id: '2008',
    title: '“大衍之数五十”，那一根不用的是什么',
    excerpt: '揲蓍之前先拿掉一根，放在一边，整场占筮都不碰它。',
    authorId: chengBoheng.id,
    circleId: '106',
    tags: ['易学', '周易', '专栏'],
    oldViews: 7840,
    minutes: 5,
    recommends: [
      ['COURSE', '1003'],
      ['PRODUCT', '5011'],
    ],
    opening:
      '《系辞》说：“大衍之数五十，其用四十有九。”五十根蓍草，先取出一根，横在案上。后面分二、挂一、揲四、归奇，热热闹闹十八变，都与它无关。',
  },
  {
    id: '2009',
    title: '琴有三声：散音如地，泛音如天，按音如人',
    excerpt: '一张琴七根弦，为什么说它把天地人都放进去了。',
    authorId: heYiqin.id,
    circleId: '107',
    tags: ['古琴'],
    oldViews: 3980,
    minutes: 4,
    recommends: [['COURSE', '1009']],
    opening:
      '右手拨弦，左手不按，是散音，沉着宽厚，像踩在地上。左手轻点徽位，一触即离，是泛音，清而远，像从上面落下来。左手按实了再走，吟猱绰注，是按音，最像人说话。',
  },
  {
    id: '2010',
    title: '我抄了一年《心经》，发现自己最常写错“无”字',
    excerpt: '二百六十字里，“无”出现了二十一次。',
    authorId: banshan.id,
    circleId: '105',
    tags: ['随笔', '书法'],
    oldViews: 4410,
    minutes: 3,
    recommends: [['PRODUCT', '5023']],
    opening: '起初是因为睡不着。有人说抄经静心，我就买了朱砂和描红纸。头一个月只觉得手酸，字像站不稳的人。',
  },
  {
    id: '2011',
    title: '古籍里的“□”，是谁也不知道的字',
    excerpt: '校书的人宁可留一个空格，也不替古人说话。',
    authorId: guHuaizhi.id,
    circleId: '111',
    tags: ['校勘', '经典', '专栏'],
    oldViews: 2870,
    minutes: 4,
    opening:
      '翻开整理本，常见一个方框。那是底本残了，别本也没有，校者不敢补。孔子说“吾犹及史之阙文也”，他见过史官空着不写的地方，并为后来见不到而叹气。',
  },
  {
    id: '2012',
    title: '五行不是五样东西',
    excerpt: '木火土金水，说的是五种走法。',
    authorId: chengBoheng.id,
    circleId: '106',
    tags: ['易学', '命理', '入门'],
    oldViews: 13_050,
    minutes: 4,
    opening:
      '“行”是十字路口的样子，本义是走。《洪范》说“水曰润下，火曰炎上，木曰曲直，金曰从革，土爰稼穑”，五句话全是动词。',
  },
  {
    id: '2013',
    title: '小寒三候：雁北乡，鹊始巢，雉始雊',
    excerpt: '最冷的时候，鸟先知道春天要来。',
    authorId: luZhibai.id,
    circleId: '109',
    tags: ['节气'],
    oldViews: 3320,
    minutes: 4,
    opening:
      '小寒多在一月五六日。初候，大雁动身向北；二候，喜鹊衔枝筑巢；三候，野鸡感阳而鸣。三样都是鸟，三样都在动。',
  },
  {
    id: '2014',
    title: '给女儿取名那一夜，我翻完了半部《诗经》',
    excerpt: '最后选的那个字，就在第一页。',
    authorId: readerId,
    circleId: '112',
    tags: ['随笔', '诗词'],
    oldViews: 6190,
    minutes: 3,
    opening: '“静女其姝”，好，可是单位里已有两个静姝。“有美一人，清扬婉兮”，也好，只是笔画让她以后考试吃亏。',
  },
  {
    id: '2015',
    title: '紫微斗数的十四颗主星，天上找得到几颗',
    excerpt: '北斗七星里有五颗做了主星，第一颗叫贪狼。',
    authorId: practitionerId,
    circleId: '110',
    tags: ['命理', '紫微斗数'],
    oldViews: 8230,
    minutes: 4,
    opening:
      '贪狼、巨门、禄存、文曲、廉贞、武曲、破军，是北斗七星在道经里的名字，除去禄存与文曲，五颗都列在主星。紫微则指北极附近的星垣，帝居不动，众星拱之。',
  },
  {
    id: '2016',
    title: '把砚台洗干净，是写字的最后一笔',
    excerpt: '隔夜的墨叫宿墨，颜色发灰，还会咬笔。',
    authorId: wuLi.id,
    circleId: '105',
    tags: ['书法', '随笔'],
    oldViews: 2540,
    minutes: 3,
    opening:
      '我的老师从不夸字，只看砚台。写完不洗的，他不教第二天。那时觉得古怪，后来才懂：急着走的人，最后一行一定是潦草的。',
  },
  {
    id: '2017',
    title: '同一天生的两个人：一次拆例的全过程',
    excerpt: '只差一个时辰。先看相同的六个字，再看不同的两个字。',
    authorId: practitionerId,
    circleId: '101',
    tags: ['命理', '八字'],
    oldViews: 312,
    minutes: 4,
    visibility: 'CIRCLE_ONLY',
    opening:
      '这是周三拆例的整理稿。两张盘都是为讲课拟的，不对应任何真人：甲子年，丙寅月，戊辰日，一个生在丁巳时，一个生在癸亥时。',
  },
  {
    id: '2018',
    title: '起局之前，先把问题写在纸上',
    excerpt: '说不清问的是什么，事后就总能说自己算对了。',
    authorId: geomancerId,
    circleId: '102',
    tags: ['奇门遁甲', '入门'],
    oldViews: 2140,
    minutes: 4,
    opening:
      '营里有一条规矩：先写问题，再起局，写下判断，事后回来对答案。新来的人嫌它麻烦，待上三个月，多半会说这是学到的最有用的一样东西。',
  },
  {
    id: '2019',
    title: '松烟和油烟，黑得不一样',
    excerpt: '一个沉在纸里，一个浮着一层亮。',
    authorId: merchantId,
    circleId: '105',
    tags: ['书法', '笔墨'],
    oldViews: 1870,
    minutes: 3,
    recommends: [['PRODUCT', '5001']],
    opening: '柜上最常被问的一句是：松烟好，还是油烟好？祖父从来不答，先反问一句：你是写，还是画？',
  },
  {
    id: '2020',
    title: '一锭墨，有半年什么也不做',
    excerpt: '晒不得，烘不得，吹不得风，只能等。',
    authorId: merchantId,
    circleId: '105',
    tags: ['书法', '笔墨'],
    oldViews: 1260,
    minutes: 3,
    recommends: [['PRODUCT', '5001']],
    opening: '来作坊的客人都爱看捶墨，以为那是最费工夫的一道。其实最费工夫的一道没什么可看：晾着。',
  },
]

const drafts = (): Article[] => [
  makeArticle({
    id: '2101',
    authorId: practitionerId,
    circleId: '101',
    title: '月令为什么叫“提纲”',
    tags: ['命理', '入门'],
    cover: landscape('2101'),
    updatedAt: daysAgo(1),
    excerpt: '提起网上的那根总绳，网眼才张得开。',
    content: buildArticleHtml(
      '纲是渔网上的总绳。八个字摊在纸上，像一张乱网，先提哪一根，前人早替我们选好了：出生的那个月。\n## 先问冷暖\n同是一棵甲木，生在正月和生在八月，处境全然不同。所以看盘的第一句话，不是“缺什么”，是“什么时节”。',
      [],
    ),
  }),
  makeArticle({
    id: '2102',
    authorId: readerId,
    circleId: '106',
    title: '读完一遍《周易》，记住的是哪几句',
    tags: ['周易'],
    updatedAt: daysAgo(4),
    excerpt: '六十四天，六十四卦。',
    content: buildArticleHtml(
      '六十四天，六十四卦。合上书，最先想起来的不是“飞龙在天”，是“不远复”：走错了，趁还没走远就回来。',
      [],
    ),
  }),
]

export const firstArticles = (): Article[] => [
  ...rows.map(({ opening, pictures = [], recommends = [], minutes, ...given }, place) => {
    const createdAt = daysAgo(1 + place * 3)
    return makeArticle({
      visibility: 'PLATFORM',
      ...structuredClone(given),
      content: buildArticleHtml(opening, []),
      rest: { minutes, pictures: pictures.map(landscape) },
      cover: landscape(given.id),
      recommends: recommends.map(([recommendType, targetId]) => ({ recommendType, targetId })),
      isPublished: true,
      isApproved: true,
      createdAt,
      updatedAt: createdAt,
    })
  }),
  ...drafts(),
]
