import { splitSentences } from '@server/ai/compose'
import { findKeywords } from './topics'

const isMarkedUp = (line: string) => /^(#{2,3}\s|> |- |\d+\.\s|---|\*|\[图\d+\]$)/.test(line)

const listLines = (text: string) =>
  text
    .split('\n')
    .map((line) => line.trim())
    .filter(Boolean)

/** Titles in the writer's own words: headings, short sentences and clauses, and what the text is about. */
export function listTitles(text: string): string[] {
  const plain = text.replace(/\[图\d+\]|\*\*|^(#{2,3}|>|-)\s/gm, '')
  const keywords = findKeywords(plain)
  const sentences = splitSentences(plain).map((sentence) => sentence.trim().replace(/[。！]$/, ''))
  const isWhole = (words: string) => words.length >= 4 && words.length <= 22 && !/[“”「」：]/.test(words)
  const own = [...sentences, ...sentences.flatMap((sentence) => sentence.split(/[，；：]/))].filter(isWhole)
  const [subject] = keywords
  const titles = own.flatMap((words, place) =>
    subject && place % 2 && !words.includes(subject) ? `说${subject}：${words}` : words,
  )
  const about = keywords.flatMap((word) => [`从${word}说起`, `${word}小记`])
  return [
    ...new Set([...titles.slice(0, 6), ...about, ...titles.slice(6), sentences[0]?.slice(0, 22)]),
  ].filter(Boolean)
}

const longestParagraph = 110

function cutParagraph(line: string): string[] {
  const sentences = splitSentences(line)
  if (sentences.join('') !== line) return [line]
  const paragraphs = ['']
  let openQuotations = 0
  for (const sentence of sentences) {
    const last = paragraphs[paragraphs.length - 1]
    if (last && openQuotations <= 0 && last.length + sentence.length > longestParagraph) {
      paragraphs.push('')
      openQuotations = 0
    }
    paragraphs[paragraphs.length - 1] += sentence
    openQuotations += sentence.split(/[“「]/).length - sentence.split(/[”」]/).length
  }
  return paragraphs
}

/** Changes no word: "一、…" becomes a heading, long paragraphs are cut, and an empty line stands between them. */
export const typeset = (text: string): string =>
  listLines(text)
    .flatMap((line) => {
      if (isMarkedUp(line)) return line
      return /^[一二三四五六七八九十]+、[^。！？]{1,20}$/.test(line) ? `## ${line}` : cutParagraph(line)
    })
    .join('\n\n')
    .replace(/^((?:>|-|\d+\.) .*)\n(?=\n(?:>|-|\d+\.) )/gm, '$1')

const fullWidth: Record<string, string> = { ',': '，', '?': '？', '!': '！', ':': '：', ';': '；' }

const mends: [RegExp, string][] = [
  [/(非常|特别|真的|十分)\1+/g, '$1'],
  [/(^|[，。！？])(说实话|怎么说呢|总的来说|就是说)，/g, '$1'],
  [/我个人(觉得|认为)/g, '我以为'],
  [/进行了?(研究|分析|讨论|比较|练习)/g, '$1'],
  [/(如果[^，。]{1,30}?)的话/g, '$1'],
  [/没有办法/g, '无法'],
  [/的时候/g, '时'],
  [/([！？，])\1+/g, '$1'],
  [/。{2,}|\.{3,}/g, '……'],
]

function polishWords(words: string): string {
  const punctuated = words.replace(/(?<=\p{sc=Han})([,?!:;])+ ?/gu, (_, mark) => fullWidth[mark])
  return mends.reduce((text, [clumsy, better]) => text.replace(clumsy, better), punctuated)
}

/**
 * Takes out what is wordy and mends the punctuation. Quotations stay as they are. None is looked for beyond the next
 * opening mark, or a text of nothing but those would keep the server busy for minutes.
 */
export const polish = (text: string): string =>
  text
    .split(/(“[^“”]*”|「[^「」]*」|《[^《》]*》|^> .*$)/m)
    .map((piece, place) => (place % 2 ? piece : polishWords(piece)))
    .join('')
