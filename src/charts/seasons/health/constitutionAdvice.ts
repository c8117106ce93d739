import { type ClimateFactor, termClimateFactors } from '@/charts/seasons/terms/climateFactors'
import type { Season } from '@/charts/seasons/terms/seasonPalette'
import { quoteDailyCare, type SolarTermInfo } from '@/charts/seasons/terms/solarTermInfo'
import type { BodyConstitution } from './constitutions'

export interface ConstitutionAdvice {
  /** Only when the term's weather strains the constitution. */
  caution?: string
  diet: string
  daily: string
  exercise: string
  emotion: string
}

const moodWarnings: Record<Season, string> = {
  春: '春应肝，忌恼怒。',
  夏: '夏应心，宜静心。',
  秋: '秋气肃杀，尤防悲秋。',
  冬: '冬宜藏神，忌大喜大怒。',
}

const list = (items: string[], most?: number) => items.slice(0, most).join('、')

/** What one constitution should mind in one term. */
export function buildConstitutionAdvice(term: SolarTermInfo, body: BodyConstitution): ConstitutionAdvice {
  const strains = termClimateFactors[term.name].filter((factor) => body.sensitive.includes(factor))
  return {
    caution: strains.length
      ? `${term.name}多${list(strains)}，正是${body.name}的敏感时节，需格外注意防护。`
      : undefined,
    diet: adviseDiet(term, body, strains),
    daily: `${body.lifestyle}。结合${term.name}"${quoteDailyCare(term)}"，起居随节气而调。`,
    exercise: `${body.exercise}。${term.name}${term.season}季${adviseHours(strains)}。`,
    emotion: `${body.emotion}。${moodWarnings[term.season]}`,
  }
}

function adviseDiet(term: SolarTermInfo, body: BodyConstitution, strains: ClimateFactor[]): string {
  const { key, name, favorFoods, avoidFoods } = body
  if (key === 'pinghe')
    return `顺应${term.name}时令即可：${list(term.foods, 3)}等应季而食，${list(favorFoods, 3)}亦宜；忌${list(avoidFoods)}。`
  const warning = strains.length ? `，尤其${term.name}${list(strains)}盛，更须避之` : ''
  return `${name}宜${list(favorFoods, 4)}；本节气可优先选用应季的${list(pickSeasonalFoods(term, body))}。忌${list(avoidFoods, 3)}${warning}。`
}

/** 萝卜 and 白萝卜 are one food, and 虾蟹 names 螃蟹. */
export const namesFood = (foods: string[], food: string) =>
  foods.some((one) => one.includes(food.replace('螃蟹', '蟹')) || food.includes(one))

/** The foods of the term that suit; where none does, the first two that the constitution need not avoid. */
function pickSeasonalFoods({ foods }: SolarTermInfo, { favorFoods, avoidFoods }: BodyConstitution): string[] {
  const favoured = foods.filter((food) => namesFood(favorFoods, food))
  return favoured.length ? favoured : foods.filter((food) => !namesFood(avoidFoods, food)).slice(0, 2)
}

function adviseHours(strains: ClimateFactor[]): string {
  if (strains.includes('热')) return '，避正午暑热'
  return strains.includes('寒') ? '，待日出后再动、避风寒' : '，照此量力而行'
}
