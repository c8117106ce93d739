import { calligrapherId, classicistId } from '@server/base/accounts'
import { chengBoheng, guHuaizhi, luZhibai, zhouWanqing } from '@server/base/authors'
import { daysAgo, keep } from '@server/base/records'
import type { ContentType } from '@/business/institute/records'

/** `file` is an article or a handout of `texts`, or a sample film. The price is in yuan. */
type Row = [
  type: ContentType,
  file: string,
  authorId: string,
  price: number,
  days: number,
  readers: number,
  title: string,
  summary: string,
]

// biome-ignore format: one content a line
const rows: Row[] = [
  ['ARTICLE', 'benevolence', classicistId, 9.9, 3, 86, '同一个问题，孔子为什么给了三个答案', '颜渊、仲弓、司马牛接连问仁。把三章并排读，才看得出孔子怎样教人。'],
  ['ARTICLE', 'regret', chengBoheng.id, 12, 11, 132, '悔与吝：《周易》里最要紧的两个小字', '吉凶是结果，悔吝是岔路口。读懂这两个字，爻辞便不再像判词。'],
  ['VIDEO', 'brush', calligrapherId, 6, 18, 57, '一分钟看懂永字八法', '侧、勒、努、趯、策、掠、啄、磔：八个名目各是哪一笔，各要留意什么。'],
  ['ARTICLE', 'collation', guHuaizhi.id, 0, 26, 418, '亲民还是新民：一个字的八百年官司', '《大学》开篇第二句，程朱改读，阳明改回。借这桩公案，说校书人的规矩。'],
  ['DOCUMENT', 'readingCircle', classicistId, 3, 40, 203, '会讲手册：怎样带一场读书会', '一页讲义：会前备什么，九十分钟怎样分，冷场与争执时怎么办。可打印。'],
  ['ARTICLE', 'willows', zhouWanqing.id, 6, 58, 171, '杨柳与雨雪：《采薇》末章细读', '十六个字，没有一个字写人的心情。它为什么比前面五章都叫人难过？'],
  ['VIDEO', 'study', classicistId, 0, 83, 365, '为学五事', '博学、审问、慎思、明辨、笃行：《中庸》给读书人排的次序。'],
  ['ARTICLE', 'beforeIllness', luZhibai.id, 8, 120, 94, '治未病，原来说的是什么', '一句被广告用旧了的话，放回《四气调神大论》里，意思朴素得多。'],
]

/** What the lecturers have written and filmed, the newest first. */
export const contents = keep(() =>
  rows.map(([contentType, file, authorId, priceYuan, days, oldReaders, title, summary], index) => ({
    id: String(2851 + index),
    contentType,
    file,
    authorId,
    priceYuan,
    oldReaders,
    title,
    summary,
    createdAt: daysAgo(days),
  })),
)

export type Content = (typeof contents.records)[number]

export const findContent = (id: string) => contents.records.find((content) => content.id === id)

const texts = import.meta.glob<string>('./texts/*.txt', { query: '?raw', import: 'default' })

/** One paragraph a line. What stands in “ ” is quoted word for word. */
export const readLines = async ({ file }: Content) =>
  (await texts[`./texts/${file}.txt`]()).trim().split('\n')
