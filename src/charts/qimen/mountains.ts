import { modulo } from '@/charts/calendar/stemsBranches'

/** The 24 mountains of 15 degrees each, from 0 degrees. */
export const facingMountains = [...'癸丑艮寅甲卯乙辰巽巳丙午丁未坤申庚酉辛戌乾亥壬子']

/** The nearest whole degree, 0 to 359. */
export const normalizeDegree = (degree: number) => modulo(Math.round(degree), 360)

/** What a house that faces this degree sits on and looks at. */
export function getMountainPair(degree: number): { sitting: string; facing: string } {
  const index = Math.floor(normalizeDegree(degree) / 15)
  return { sitting: facingMountains[(index + 12) % 24], facing: facingMountains[index] }
}

/** "丁山癸向" */
export function mountainPairLabel(degree: number): string {
  const { sitting, facing } = getMountainPair(degree)
  return `${sitting}山${facing}向`
}
