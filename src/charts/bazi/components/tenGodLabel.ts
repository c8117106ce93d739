import { getTenGod } from '@/charts/calendar/stemsBranches'

const labels: Record<string, string> = {
  ...{ 比肩: '比', 劫财: '劫', 食神: '食', 伤官: '伤', 偏财: '才', 正财: '财' },
  ...{ 七杀: '杀', 正官: '官', 偏印: '枭', 正印: '印' },
}

/** The ten god of a stem in one character; empty while there is no day stem. */
export const tenGodLabel = (dayStem: string, stem: string) =>
  dayStem ? labels[getTenGod(dayStem, stem)] : ''
