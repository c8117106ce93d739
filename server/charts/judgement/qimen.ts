import { clashOf } from '@/charts/calendar/stemsBranches'
import { elementNatures, weighBond } from './elements'
import { type NinePalaces, subjectSigns, toSign } from './ninePalaces'
import { type Subject, sayBond, subjectNames } from './subjects'
import { type Claim, judge, type Sign } from './verdict'

/** The day's stem is who asks; the matter is its own sign, or else the hour's stem. */
export function judgeQimen(board: NinePalaces, subject: Subject) {
  const { ri, shi } = board.pillars
  const self = board.locateStem(ri)
  const own = (subjectSigns as Partial<Record<Subject, readonly [sign: string, meaning: string]>>)[subject]
  const [sign, meaning] = own ?? [`时干${board.nameStem(shi)}`, subjectNames[subject]]
  const use = own ? board.locate(sign) : board.locateStem(shi)
  const bond = weighBond(self.element, use.element)
  const isTogether = self.name === use.name
  const bondGround = isTogether
    ? `日干与${sign}同在${self.name}`
    : `${sign}宫属${use.element}，${bond.towards(`属${self.element}的日干宫`)}`
  const selfSign = toSign(`日干${board.nameStem(ri)}`, self)

  // An illness is better weak, and better kept down by who has it.
  const illness = bond.name === '我克彼' ? 2 : isTogether || bond.name === '彼克我' ? -2 : 0
  const relation: Sign =
    subject === 'health'
      ? [
          illness,
          bondGround,
          ['病气近身，不可大意', '人与病相持，重在调养', '人能制病，宜趁早调治'][illness / 2 + 1],
        ]
      : [bond.score, bondGround, isTogether ? '人与事连在一处，成败多在自己' : sayBond(subject, bond)]
  const signs = subject === 'health' ? [relation, selfSign] : [toSign(sign, use), relation, selfSign]
  return {
    ...{ self, use, sign, meaning, isTogether },
    relation: [relation[1], relation[2]] satisfies Claim,
    verdict: judge(subject, signs),
  }
}

/** 应期: a void waits to be filled, and all else for the branches of its palace. */
export function readTiming(
  { isVoid, branches, name, element }: ReturnType<NinePalaces['locate']>,
  sign: string,
): Claim {
  if (!branches.length) return [`${sign}在中宫，没有地支可凭`, `可留意${elementNatures[element].months}`]
  const [own, clashing] = [branches.join('、'), branches.map(clashOf).join('、')]
  return isVoid
    ? [`${sign}所在的${name}旬空`, `要等${own}填实，或${clashing}冲实的日月，事情才有着落`]
    : [`${sign}所在的${name}藏${own}`, `逢${own}的日子或月份容易见分晓`]
}
