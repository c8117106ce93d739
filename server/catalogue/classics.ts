import { keep } from '@server/base/records'

/** A 白文 is shown as it was printed of old, without punctuation. */
type Edition = '全本' | '卦爻辞本' | '选本' | '白文选本'

export interface CatalogueClassic {
  id: string
  /** Of its files in `server/classics`. */
  name: string
  title: string
  /** As the shelves of a library: 经 史 子 集 释 道 命 医. */
  category: string
  dynasty: string
  author: string
  edition: Edition
  /** Only the chapters that the library has. */
  chapterCount: number
  readerCount: number
  intro: string
}

type Row = [
  name: string,
  title: string,
  category: string,
  dynasty: string,
  author: string,
  edition: Edition,
  chapterCount: number,
  readerCount: number,
  intro: string,
]

const firstId = 4001

// biome-ignore format: one book a line
const rows: Row[] = [
  ['zhouyi', '周易', '经', '周', '佚名', '卦爻辞本', 64, 52_300, '六十四卦，三百八十四爻，群经之首。'],
  ['lunyu', '论语', '经', '春秋', '孔子弟子', '全本', 20, 88_100, '二十篇，师生之间的平常话，越读越不平常。'],
  ['daodejing', '道德经', '道', '春秋', '老子', '全本', 81, 76_400, '五千言，说尽柔弱与不争。'],
  ['shijing', '诗经', '经', '周', '佚名', '选本', 8, 31_900, '三百零五篇，风吹过田野与宗庙。'],
  ['zhuangzi', '庄子', '道', '战国', '庄周', '选本', 2, 40_260, '鲲化为鹏，水击三千里。一部让人松口气的书。'],
  ['mengzi', '孟子', '经', '战国', '孟轲', '选本', 4, 22_700, '善养浩然之气，说大人则藐之。'],
  ['daxue', '大学', '经', '战国', '曾子', '全本', 11, 27_800, '三纲八目，一千七百余字的读书次第。'],
  ['zhongyong', '中庸', '经', '战国', '子思', '全本', 33, 18_450, '不偏之谓中，不易之谓庸。'],
  ['shiji', '史记', '史', '西汉', '司马迁', '选本', 3, 35_620, '究天人之际，通古今之变，成一家之言。'],
  ['zuozhuan', '左传', '史', '春秋', '左丘明', '选本', 2, 9870, '二百五十余年的烽烟与辞令。'],
  ['sunzi', '孙子兵法', '子', '春秋', '孙武', '全本', 13, 41_030, '十三篇，头一句劝人慎战。'],
  ['neijing', '黄帝内经', '医', '西汉', '佚名', '选本', 1, 48_900, '四气调神，治于未病，中医的源头活水。'],
  ['chuci', '楚辞', '集', '战国', '屈原', '选本', 3, 12_400, '香草美人，上下求索。'],
  ['taoyuanming', '陶渊明集', '集', '东晋', '陶潜', '选本', 5, 14_560, '采菊东篱，欲辨忘言。'],
  ['dongpo', '东坡乐府', '集', '北宋', '苏轼', '选本', 4, 20_880, '一蓑烟雨任平生。'],
  ['shuyu', '漱玉词', '集', '南宋', '李清照', '选本', 4, 17_300, '五十余首，写尽前半生的欢喜与后半生的秋。'],
  ['xinjing', '心经', '释', '唐', '玄奘 译', '全本', 1, 66_750, '二百六十字，六百卷般若的心。'],
  ['jingangjing', '金刚经', '释', '后秦', '鸠摩罗什 译', '选本', 3, 38_200, '应无所住而生其心。'],
  ['ditiansui', '滴天髓', '命', '明', '刘基 注', '选本', 2, 16_900, '欲识三元万法宗，先观帝载与神功。'],
  ['ziping', '子平真诠', '命', '清', '沈孝瞻', '选本', 2, 13_720, '八字用神，专求月令。'],
  ['meihua', '梅花易数', '命', '北宋', '邵雍（传）', '选本', 3, 19_640, '见雀争枝坠地，可以起卦。'],
  ['zangjing', '葬经', '命', '晋', '郭璞（传）', '白文选本', 1, 7260, '风水二字，出处在此。'],
  ['chajing', '茶经', '子', '唐', '陆羽', '选本', 1, 11_080, '世上第一部写茶的书，十章，七千字。'],
  ['qianziwen', '千字文', '经', '南朝梁', '周兴嗣', '全本', 4, 29_330, '一千个字，一夜编成，次日须发皆白。'],
  ['xiaojing', '孝经', '经', '战国', '曾子（传）', '全本', 18, 15_480, '十八章，十三经里最短的一部。'],
  ['sanzijing', '三字经', '经', '南宋', '王应麟（传）', '全本', 6, 33_910, '三字一句，七百年来孩子的第一本书。'],
]

export const classics = keep((): CatalogueClassic[] =>
  rows.map(([name, title, category, dynasty, author, edition, chapterCount, readerCount, intro], index) => ({
    id: String(firstId + index),
    name,
    title,
    category,
    dynasty,
    author,
    edition,
    chapterCount,
    readerCount,
    intro,
  })),
)
