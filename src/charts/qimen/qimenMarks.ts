import { elementSteps, getLifeStage, indexOfPair, type StemBranch } from '@/charts/calendar/stemsBranches'
import { palaceBranches, palaceElements } from './palaces'

/** By the twelve stages; 乙 also enters its tomb at 2, as the old song has it. */
const tombs: Record<string, number[]> = {
  甲: [2],
  乙: [2, 6],
  丙: [6],
  丁: [8],
  戊: [6],
  己: [8],
  庚: [8],
  辛: [4],
  壬: [4],
  癸: [2],
}

/** 六仪击刑 */
const punishments: Record<string, number> = { 戊: 3, 己: 2, 庚: 8, 辛: 9, 壬: 4, 癸: 4 }

const doorElements: Record<string, string> = {
  休门: '水',
  生门: '土',
  伤门: '木',
  杜门: '木',
  景门: '火',
  死门: '土',
  惊门: '金',
  开门: '金',
}

/** 甲 is not on the board: it hides behind the stem that heads its decade. */
export const showStem = ({ gan, zhi }: StemBranch) =>
  gan === '甲' ? '戊己庚辛壬癸'[Math.floor(indexOfPair(gan, zhi) / 10)] : gan

export const entersTomb = (stem: string, palace: number) => tombs[stem]?.includes(palace) ?? false

export const isPunished = (stem: string, palace: number) => punishments[stem] === palace

/** 门迫: the door controls the palace that it stands in. */
export const isOppressed = (door: string, palace: number) =>
  door !== '' && elementSteps(doorElements[door], palaceElements[palace]!) === 2

/** The stage of life at a palace's first branch, which at the corners is the one of the tombs. */
export function getStageAtPalace(stem: string, palace: number): string {
  const [branch] = palaceBranches[palace]!
  return branch ? getLifeStage(stem, branch) : ''
}
