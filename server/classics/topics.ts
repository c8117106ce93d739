import { compose, quote } from '@server/ai/compose'
import { findQuotation } from './quotations'

/** A paragraph of our own, and the words by which the library finds the passage that bears it out. */
type Point = [text: string, words?: string]

/** What our editors have written on questions that no single passage answers. */
const topics: { askedBy: RegExp; points: Point[] }[] = [
  {
    askedBy: /论语.{0,4}[“「"]?仁[”」"]?字?(到底|究竟)?(是什么|怎么|指)/,
    points: [
      [
        '“仁”在《论语》里出现了一百多次，孔子却不给它下定义，总是因人而答。合起来看，是把别人也当人，并且从自己做起。',
      ],
      ['对人，是将心比心：', '其恕乎己所不欲勿施于人'],
      ['对己，是管住自己：', '克己复礼为仁'],
      ['它并不高远，肯做就在眼前：', '仁远乎哉'],
    ],
  },
  {
    askedBy: /儒.*[道释佛].*(区别|不同|异同)/,
    points: [
      ['三家各有一个最关心的问题：儒家问怎样与人相处，道家问怎样顺乎自然，佛家问怎样从苦中解脱。'],
      ['儒家在人伦里修养自己，再推及家国：', '壹是皆以修身为本'],
      ['道家主张少些造作，让万物自己成就：', '道法自然'],
      ['佛家说一切因缘而起，放下执著，苦便无处着落：', '照见五蕴皆空'],
      ['这只是入门的分法。三家在历史上彼此吸收，各家内部也有许多派别。'],
    ],
  },
  {
    askedBy: /六十四卦.*(怎么来|由来|来历|起源)/,
    points: [
      [
        '六十四卦由八卦两两相重而成：爻分阴阳，三爻叠成八卦；两个三爻卦上下相重，八八六十四卦，共三百八十四爻。',
      ],
      ['旧说伏羲画八卦，周文王被囚羑里时推演为六十四卦，孔子作传。重卦究竟出自何人，古来就有几种说法。'],
      ['今天的学者多认为，卦爻辞是西周时由历代占筮的记录整理而成，《易传》则大体成于战国。'],
      ['可以从第一卦读起，看六个爻怎样写一件事由潜藏到极盛：', '潜龙勿用'],
    ],
  },
  {
    askedBy: /国学.*(入门|读起)|入门.*国学/,
    points: [
      ['可以先读《大学》，再读《论语》，然后读《道德经》。三部都不长，馆里都是全本。'],
      ['《大学》一千七百余字，先把为学的次第立起来：', '大学之道'],
      ['《论语》每则独立，一天读几则就好：', '学而时习之'],
      ['《道德经》从另一面看同样的事，正好对照：', '为学日益'],
      ['若觉得文言吃力，先用《三字经》《千字文》认字、熟悉典故。'],
    ],
  },
]

async function writePoint([text, words]: Point): Promise<string> {
  const passage = words && (await findQuotation(words))
  return passage ? text + quote(passage, words) : text
}

export async function answerTopic(question: string): Promise<string | undefined> {
  const topic = topics.find(({ askedBy }) => askedBy.test(question))
  return topic && compose(...(await Promise.all(topic.points.map(writePoint))))
}
