import { hexagramLineTexts } from '@server/charts/engines/hexagramLineTexts'
import { hexagramNamesByTrigrams, linesOfTrigrams, shortHexagramName } from '@/charts/hexagrams/hexagrams'
import { hexagramTexts } from '@/charts/hexagrams/hexagramTexts'

/** 初九, 六二 … 上六. */
function nameLines(hexagram: string): string[] {
  const upper = hexagramNamesByTrigrams.findIndex((row) => row.includes(hexagram))
  return linesOfTrigrams(upper, hexagramNamesByTrigrams[upper].indexOf(hexagram)).map((isYang, place) =>
    ['初*', '*二', '*三', '*四', '*五', '上*'][place].replace('*', isYang ? '九' : '六'),
  )
}

function writeChapter([hexagram, text]: [string, string]): string[] {
  const [judgment, image] = text.split('象曰：')
  return [
    `# ${shortHexagramName(hexagram)} · ${hexagram}`,
    judgment,
    `《象》曰：${image}`,
    ...nameLines(hexagram).map((name, place) => `${name}：${hexagramLineTexts[hexagram][place]}`),
  ]
}

/** The book is put together from the texts that the chart tools quote, written like the files of the other books. */
export const writeZhouyi = (): string => Object.entries(hexagramTexts).flatMap(writeChapter).join('\n')
