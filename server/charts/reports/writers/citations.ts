import { elementNatures } from '@server/charts/judgement/elements'
import { shortHexagramName } from '@/charts/hexagrams/hexagrams'
import type { Citation } from './reading'

export const citeCare = (element: string, ...matchedOn: string[]): Citation => ({
  source: '黄帝内经',
  at: elementNatures[element].passage,
  matchedOn,
})

/** From a hexagram's chapter: its judgment, its image, or the text of a line, 1 to 6. */
export const citeChanges = (hexagram: string, part: 'judgment' | 'image' | number, ...matchedOn: string[]) =>
  ({
    source: `周易 · ${shortHexagramName(hexagram)} · ${hexagram}`,
    at: part === 'judgment' ? 0 : part === 'image' ? 1 : 1 + part,
    matchedOn,
  }) satisfies Citation

const trigramImages: Record<string, string> = {
  乾: '天',
  兑: '泽',
  离: '火',
  震: '雷',
  巽: '风',
  坎: '水',
  艮: '山',
  坤: '地',
}

/** The image of a trigram is that of the hexagram in which it stands twice. */
export const citeTrigram = (trigram: string, ...matchedOn: string[]) =>
  citeChanges(`${trigram}为${trigramImages[trigram]}`, 'image', ...matchedOn)
