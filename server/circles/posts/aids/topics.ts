/** What the circles talk about, each with the words that give it away. */
const topics: Record<string, string> = {
  周易: '周易 易经 卦 爻 系辞 象传 蓍草',
  命理: '命理 八字 月令 日主 十神 用神 四柱 大运 五行',
  八字: '八字 日主 四柱 时柱 月令 藏干',
  紫微斗数: '紫微 斗数 命宫 主星 四化',
  奇门遁甲: '奇门 遁甲 阳遁 阴遁 值符',
  堪舆: '堪舆 风水 罗盘 阳宅 坐向',
  论语: '论语 孔子 子曰 君子 朱注',
  经典: '论语 孟子 老子 庄子 道德经 大学 中庸 读书 原文',
  诗词: '诗经 唐诗 宋词 诗人 填词 读诗 平仄 杜甫 李白 苏轼',
  书法: '书法 临帖 楷书 小楷 毛笔 磨墨 砚台 抄经 兰亭',
  节气: '节气 立春 惊蛰 清明 夏至 立秋 白露 霜降 冬至 小寒 大寒 物候',
  养生: '养生 起居 睡眠 饮食 素问 养藏',
  茶事: '茶 盖碗 建盏 紫砂',
  古琴: '古琴 泛音 琴谱 斫琴',
  校勘: '校勘 底本 异文 帛书 刻本',
  入门: '入门 初学 新手 第一次',
}

const count = (text: string, word: string) => text.split(word).length - 1

/** The keys whose words the text uses, the most used first. */
function rank(text: string, table: [key: string, words: string[]][]): string[] {
  return table
    .map(([key, words]) => ({ key, uses: words.reduce((sum, word) => sum + count(text, word), 0) }))
    .filter(({ uses }) => uses)
    .sort((one, other) => other.uses - one.uses)
    .map(({ key }) => key)
}

const topicWords = Object.entries(topics).map(([name, words]): [string, string[]] => [name, words.split(' ')])
const vocabulary = [...new Set(topicWords.flatMap(([, words]) => words))]

export const findTopics = (text: string) => rank(text, topicWords)

/** What the writer has set in quotation marks, or named as a book. */
export const findQuoted = (text: string) =>
  [...text.matchAll(/[“「《]([^”」》\n]{2,40})[”」》]/g)].map(([, words]) => words)

export function findKeywords(text: string): string[] {
  const known = rank(
    text,
    vocabulary.map((word) => [word, [word]]),
  )
  return [...new Set([...known, ...findQuoted(text).filter(({ length }) => length <= 6)])].slice(0, 5)
}
