import { elementOf, fiveElements, hiddenStems, type StemBranch } from '@/charts/calendar/stemsBranches'

/**
 * What part of the four pillars belongs to each element, in per cent that make 100. Stems count 10, hidden stems 10
 * between them, and the branch of the month twice, for it rules the season.
 */
export function shareElements(pillars: StemBranch[]): Record<string, number> {
  const weights = Object.fromEntries(fiveElements.map((element) => [element, 0]))
  pillars.forEach(({ gan, zhi }, i) => {
    weights[elementOf(gan)] += 10
    const shares = [[10], [7, 3], [6, 3, 1]][hiddenStems[zhi].length - 1]
    hiddenStems[zhi].forEach((stem, j) => {
      weights[elementOf(stem)] += shares[j] * (i === 1 ? 2 : 1)
    })
  })
  let counted = 0
  return Object.fromEntries(
    fiveElements.map((element) => {
      const before = Math.round(counted / 0.9)
      counted += weights[element]
      return [element, Math.round(counted / 0.9) - before]
    }),
  )
}
