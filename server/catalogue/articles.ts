import { practitionerId, readerId } from '@server/base/accounts'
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

export interface CatalogueArticle {
  id: string
  title: string
  excerpt: string
  authorId: string
  /** What it is about, such as "经典". */
  category: string
  reason?: string
  paragraphs: string[]
  readMinutes: number
  viewCount: number
  /** Drawn by the server: see landscape.ts. */
  cover: string
  createdAt: string
}

type Given = Omit<CatalogueArticle, 'id' | 'readMinutes' | 'cover' | 'createdAt'>

const firstId = 2001
const charactersPerMinute = 90 // slowly, with the old texts in between

function makeArticle(given: Given, index: number): CatalogueArticle {
  const id = String(firstId + index)
  const length = given.paragraphs.join('').length
  return {
    ...given,
    id,
    readMinutes: Math.ceil(length / charactersPerMinute),
    cover: `/api/v1/pictures/landscapes/${id}.svg`,
    createdAt: daysAgo(1 + index * 3),
  }
}

const rows: Given[] = [
  {
    title: '冬至：黑夜最长的一天，为什么说“一阳生”',
    excerpt: '复卦五阴在上，一阳在下。古人把最深的夜，读成了开头。',
    authorId: luZhibai.id,
    category: '节气',
    reason: '编辑精选',
    viewCount: 12_640,
    paragraphs: [
      '冬至这天，太阳直射南回归线，北半球白昼最短。若只看天色，这是一年里最没有指望的时候。可《易》以复卦配十一月：五个阴爻底下，悄悄生出一个阳爻。',
      '象传说：“雷在地中，复。先王以至日闭关，商旅不行，后不省方。”路口关了，买卖停了，连君主也不出巡。不是怕冷，是那一点阳气太弱，经不起惊动。',
      '所以旧时冬至，官府放假，人家不远行，只在灯下吃一碗热的。所谓养藏，并不玄妙：早睡一个时辰，少说几句话，把要紧的事放到立春以后。',
      '从明天起，白昼每天长一线。宫里的女工拿它来量绣活：“冬至添一线。”你不必做什么，它自己会长。',
    ],
  },
  {
    title: '“学而时习之”的“习”，是小鸟在练翅膀',
    excerpt: '把“习”解成复习，孔子这句话就只剩下一半。',
    authorId: guHuaizhi.id,
    category: '经典',
    viewCount: 8905,
    paragraphs: [
      '《说文》：“习，数飞也。”雏鸟站在巢边，一次次扇动翅膀，跌下来，再爬上去。字的上半是“羽”，写的就是这件事。',
      '学到一样东西，到了该用的时候，反复地去做它，做到身体也会了——这才“不亦说乎”。若只是把书再背一遍，恐怕没有几个学生会高兴。',
      '朱子注得好：“学之不已，如鸟数飞也。”今天读书的人，不缺“学”，缺的是巢边的那一跳。',
    ],
  },
  {
    title: '排八字之前，先把这三件事问清楚',
    excerpt: '出生地、节气、子时。错一样，后面的话都不必说了。',
    authorId: practitionerId,
    category: '命理',
    viewCount: 15_320,
    paragraphs: [
      '第一问出生在哪里。钟表走的是东经一百二十度的时间，乌鲁木齐的正午，太阳还在东边。差一个时辰，时柱便换了。',
      '第二问那天是不是节气前后。命书以立春为岁首，以节为月首，跟农历初一没有关系。交节那天生的人，要问到几点几分。',
      '第三问是不是夜里十一点到一点。子时跨着两天，各家算法不同，换日还是不换日，须先说定，再往下排。',
      '这三样问清了，盘才算立得住。至于它说什么，那是另一回事；一张盘是拿来想事情的，不是拿来吓人的。',
    ],
  },
  {
    title: '一张《兰亭序》，三百二十四个字，二十个“之”',
    excerpt: '王羲之那天喝了酒，醒来再写，怎么也写不出第二张。',
    authorId: wuLi.id,
    category: '书法',
    viewCount: 6730,
    paragraphs: [
      '永和九年三月初三，四十二人坐在水边，酒杯漂到谁面前，谁就作诗。作不出的罚酒三斗，王献之就是其中一个，那年他九岁。',
      '序是当场写的，有涂改，有添字。二十个“之”，没有两个相同，却也没有一个是存心要不同。第二天酒醒，他又写了几十张，都不如那一张。',
      '练字的人常问怎样才能有变化。答案大概是：把一种写法写到不用想，然后去想别的事。',
    ],
  },
  {
    title: '旧宅看什么：门、灶、床，最后才是罗盘',
    excerpt: '先用脚走一遍，再用眼看一遍，针是拿来核对的。',
    authorId: qingnang.id,
    category: '堪舆',
    viewCount: 9470,
    paragraphs: [
      '《阳宅三要》只讲三样：门、主、灶。门管进出，主是睡觉的地方，灶管吃。三处安顿了，一家人的日子便顺了大半。',
      '我看房子的次序是这样的：先站在门口，觉得风急不急；再走进卧房，听夜里静不静；然后去厨房，看油烟往哪里去。这些都不用罗盘。',
      '等心里有了数，再把罗盘放在宅心，静置，看针。针说的若与脚和眼说的不一样，多半是手机忘了拿开。',
    ],
  },
  {
    title: '苏轼在黄州种的那块地，叫东坡',
    excerpt: '五十亩旧营地，瓦砾满地。他在那里学会了看天吃饭。',
    authorId: zhouWanqing.id,
    category: '诗词',
    viewCount: 11_200,
    paragraphs: [
      '元丰三年，四十五岁的苏轼到黄州，官衔是团练副使，不得签书公事。一家二十余口，米价再便宜也不够吃。朋友替他求来城东一片荒了的营地。',
      '他捡瓦砾，买牛，种麦。农人告诉他，麦苗太旺，要放牛羊进去踩一踩，收成才好。他照做了，果然。他把这件事写进诗里，像个头一回考了高分的孩子。',
      '后来他用这块地给自己取了名字。我们今天读到的赤壁、竹杖芒鞋、缺月挂疏桐，都是从这五十亩地里长出来的。',
    ],
  },
  {
    title: '泡一杯不苦的茶，只需要少等十秒',
    excerpt: '水温、茶量、时间，三样里最便宜的是时间。',
    authorId: suMing.id,
    category: '茶事',
    viewCount: 5260,
    paragraphs: [
      '茶苦，多半不是茶的错。盖碗一百一十毫升，岩茶八克，沸水冲下去，数到五就可以倒。第二泡、第三泡也是五秒，第四泡起，每次多等五秒。',
      '绿茶怕烫。水开以后敞着壶盖，等到不再冒大泡，大约八十五度，沿杯壁慢慢淋。',
      '若还是苦，把茶减一克。茶不怕淡，怕的是你皱着眉头喝它。',
    ],
  },
  {
    title: '“大衍之数五十”，那一根不用的是什么',
    excerpt: '揲蓍之前先拿掉一根，放在一边，整场占筮都不碰它。',
    authorId: chengBoheng.id,
    category: '易学',
    viewCount: 7840,
    paragraphs: [
      '《系辞》说：“大衍之数五十，其用四十有九。”五十根蓍草，先取出一根，横在案上。后面分二、挂一、揲四、归奇，热热闹闹十八变，都与它无关。',
      '汉人说它象太极，王弼说“不用而用以之通，非数而数以之成”。换一句白话：正因为有一样东西不动，别的才动得起来。',
      '我教学生筮法，最要紧的一步也在这里。手里的草可以乱，案上那一根，你得看着它。',
    ],
  },
  {
    title: '琴有三声：散音如地，泛音如天，按音如人',
    excerpt: '一张琴七根弦，为什么说它把天地人都放进去了。',
    authorId: heYiqin.id,
    category: '古琴',
    viewCount: 3980,
    paragraphs: [
      '右手拨弦，左手不按，是散音，沉着宽厚，像踩在地上。左手轻点徽位，一触即离，是泛音，清而远，像从上面落下来。左手按实了再走，吟猱绰注，是按音，最像人说话。',
      '《溪山琴况》开篇说“和”。弦与指合，指与音合，音与意合。初学者第一年只做得到第一件，已经很好了。',
    ],
  },
  {
    title: '我抄了一年《心经》，发现自己最常写错“无”字',
    excerpt: '二百六十字里，“无”出现了二十一次。',
    authorId: banshan.id,
    category: '随笔',
    viewCount: 4410,
    paragraphs: [
      '起初是因为睡不着。有人说抄经静心，我就买了朱砂和描红纸。头一个月只觉得手酸，字像站不稳的人。',
      '写到第三个月，发现错得最多的是“无”。四点底总要多一点，或少一点。大概是写得太熟，手走在了心前面。',
      '现在每逢这个字，我停一停，喘一口气。二十一次，一张纸上便有二十一次喘气。睡不睡得着，倒不怎么想了。',
    ],
  },
  {
    title: '古籍里的“□”，是谁也不知道的字',
    excerpt: '校书的人宁可留一个空格，也不替古人说话。',
    authorId: guHuaizhi.id,
    category: '校勘',
    viewCount: 2870,
    paragraphs: [
      '翻开整理本，常见一个方框。那是底本残了，别本也没有，校者不敢补。孔子说“吾犹及史之阙文也”，他见过史官空着不写的地方，并为后来见不到而叹气。',
      '补一个通顺的字不难。难的是承认通顺并不等于真。我带学生的第一课，就是让他们学会画这个方框。',
    ],
  },
  {
    title: '五行不是五样东西',
    excerpt: '木火土金水，说的是五种走法。',
    authorId: chengBoheng.id,
    category: '易学',
    viewCount: 13_050,
    paragraphs: [
      '“行”是十字路口的样子，本义是走。《洪范》说“水曰润下，火曰炎上，木曰曲直，金曰从革，土爰稼穑”，五句话全是动词。',
      '所以木不是木头，是往上往外伸；金不是黄金，是收拢、变革。一天里有五行：清晨是木，正午是火，傍晚是金，深夜是水，每一段将换未换的时候是土。',
      '明白了这一层，再看“你五行缺什么”，便知道它问的是：你平日里哪一种走法，走得少。',
    ],
  },
  {
    title: '小寒三候：雁北乡，鹊始巢，雉始雊',
    excerpt: '最冷的时候，鸟先知道春天要来。',
    authorId: luZhibai.id,
    category: '节气',
    viewCount: 3320,
    paragraphs: [
      '小寒多在一月五六日。初候，大雁动身向北；二候，喜鹊衔枝筑巢；三候，野鸡感阳而鸣。三样都是鸟，三样都在动。',
      '此时饮食宜温，不宜燥。腊八粥里放什么并没有定规，锅里有什么放什么，煮得久一点就是了。',
    ],
  },
  {
    title: '给女儿取名那一夜，我翻完了半部《诗经》',
    excerpt: '最后选的那个字，就在第一页。',
    authorId: readerId,
    category: '随笔',
    viewCount: 6190,
    paragraphs: [
      '“静女其姝”，好，可是单位里已有两个静姝。“有美一人，清扬婉兮”，也好，只是笔画让她以后考试吃亏。',
      '翻到天快亮，又回到开头：“关关雎鸠，在河之洲。”洲，水中间可以站人的地方。我想她这一生总会有水大的时候，便把这个字给了她。',
    ],
  },
  {
    title: '紫微斗数的十四颗主星，天上找得到几颗',
    excerpt: '北斗七星里有五颗做了主星，第一颗叫贪狼。',
    authorId: practitionerId,
    category: '命理',
    viewCount: 8230,
    paragraphs: [
      '贪狼、巨门、禄存、文曲、廉贞、武曲、破军，是北斗七星在道经里的名字，除去禄存与文曲，五颗都列在主星。紫微则指北极附近的星垣，帝居不动，众星拱之。',
      '斗数取了它们的名字与性情，落宫却由生辰推算，与夜里抬头看见的位置不同。所以它是“虚星”之学，读它像读一出戏：十四个角色，十二个房间，看谁与谁在一处。',
    ],
  },
  {
    title: '把砚台洗干净，是写字的最后一笔',
    excerpt: '隔夜的墨叫宿墨，颜色发灰，还会咬笔。',
    authorId: wuLi.id,
    category: '书法',
    viewCount: 2540,
    paragraphs: [
      '我的老师从不夸字，只看砚台。写完不洗的，他不教第二天。那时觉得古怪，后来才懂：急着走的人，最后一行一定是潦草的。',
      '清水一盏，莲蓬壳或软布一团，顺着石纹转。洗到水清了，这一天的字才算写完。',
    ],
  },
]

export const articles = keep((): CatalogueArticle[] => rows.map(makeArticle))
