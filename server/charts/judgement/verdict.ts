import { type Outlook, type Subject, sayOutlook, toOutlook } from './subjects'

/** Nothing is said without what on the board it rests on. Neither part ends in a full stop. */
export type Claim = [ground: string, says: string]

/** Something on the board that speaks for the matter, above 0, or against it. */
export type Sign = [weight: number, ...claim: Claim]

export interface Verdict {
  outlook: Outlook
  /** What decides, and the verdict. */
  claim: Claim
}

/** The sum, and the heaviest sign on either side: of two alike the first. */
export function weigh(signs: Sign[]) {
  const findHeaviest = (side: 1 | -1): Sign | undefined =>
    signs.filter(([weight]) => weight * side > 0).toSorted(([one], [other]) => (other - one) * side)[0]
  return {
    sum: signs.reduce((sum, [weight]) => sum + weight, 0),
    help: findHeaviest(1),
    harm: findHeaviest(-1),
  }
}

/**
 * What a board says on a question: page, report and AI all take it from here. The signs come in the order in which the
 * craft looks at them. The verdict names the heaviest that speaks for it, and never one that speaks against it.
 */
export function judge(subject: Subject, signs: Sign[]): Verdict {
  const { sum, help, harm } = weigh(signs)
  const outlook = toOutlook(sum)
  const deciding = { good: [help], hard: [harm], mixed: help ? [help, harm] : [signs[0]] }[outlook] as Sign[]
  const ground = deciding.map(([, ...claim]) => claim.join('，')).join('；但')
  return { outlook, claim: [ground, sayOutlook(subject, outlook)] }
}
