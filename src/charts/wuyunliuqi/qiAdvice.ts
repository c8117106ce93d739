import type { BodyConstitution } from '@/charts/seasons/health/constitutions'
import type { ClimateFactor } from '@/charts/seasons/terms/climateFactors'
import type { QiName, QiStep } from './wuyunliuqiChart'

const guestQiFactors: Record<QiName, ClimateFactor> = {
  风: '风',
  君火: '热',
  相火: '热',
  湿: '湿',
  燥: '燥',
  寒: '寒',
}

/** Only when the guest qi of the step brings weather that strains the constitution. */
export function warnConstitution(
  { label, guest }: QiStep,
  { name, sensitive }: BodyConstitution,
): string | undefined {
  const factor = guestQiFactors[guest.qi]
  if (sensitive.includes(factor))
    return `${label}客气为${guest.name}（主${factor}），正是${name}的敏感时段，需格外注意防护。`
}

/** The dishes of a step in one line, without the notes in brackets. */
export const describeGoods = ({ guest }: QiStep) =>
  guest.diets.map(({ name }) => name.replace(/（.*）/, '')).join(' · ')
