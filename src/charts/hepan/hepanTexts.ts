import type { HepanPersonChart, HepanResult } from './hepanResult'
import type { HepanScene } from './scenes'

export function hepanScoreLabel(score: number): string {
  if (score >= 85) return '上上之配'
  if (score >= 75) return '上乘之配'
  if (score >= 62) return '中上之配'
  return score >= 50 ? '中平之配' : '须多经营之配'
}

/** The result in words, to be copied. */
export function writeHepan(
  { personA, personB, totalScore, totalBrief, aspects }: HepanResult,
  scene: HepanScene,
): string {
  const introduce = ({ name, zodiac, dayMaster }: HepanPersonChart, unnamed: string) =>
    `${name || unnamed}（属${zodiac} ${dayMaster}）`
  return [
    `【八字合盘 · ${scene.label}】`,
    `${introduce(personA, '甲方')} × ${introduce(personB, '乙方')}`,
    `契合总分：${totalScore} 分`,
    totalBrief,
    ...aspects.map(({ label, score, brief }) => `${label} ${score}分：${brief}`),
  ].join('\n')
}
