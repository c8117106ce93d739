import { formatPlayTime } from '@/core/format/durations'

const topics: [words: RegExp, label: string][] = [
  [/诗|词|声律|吟诵/, '诗词雅集'],
  [/节气|养生|中医|气候/, '时令养生'],
  [/书法|绘画|篆刻|琴/, '艺文现场'],
  [/古籍|经典|国学|道法|讲堂/, '经典讲堂'],
  [/周易|易经|八字|紫微|术数/, '易学研习'],
]

export const videoTopicLabel = (title = '') => topics.find(([words]) => words.test(title))?.[1] ?? '国学片场'

export const describeLength = (seconds = 0) => (seconds > 0 ? formatPlayTime(seconds) : '短片')
