import { shareElements } from '@server/charts/engines/elementShares'
import type { ServerBaziChart } from '@/charts/bazi/serverChart'
import { elementOf, elementSteps } from '@/charts/calendar/stemsBranches'
import { elementAfter } from './elements'

/** The ten gods in pairs, by the steps from the day's element to theirs. */
const godGroups = ['比劫', '食伤', '财星', '官杀', '印星'] as const
export type GodGroup = (typeof godGroups)[number]

export const pillarLabels = { nian: '年', yue: '月', ri: '日', shi: '时' } as const

export type Balance = ReturnType<typeof weighBazi>

/** 扶抑: a strong day master is tempered and a weak one supported, each by what answers the cause. */
export function weighBazi({ siZhu }: ServerBaziChart) {
  const pillars = Object.entries(pillarLabels).map(([key, label]) => ({
    ...siZhu[key as keyof typeof siZhu],
    label,
  }))
  const own = elementOf(siZhu.ri.gan)
  const shares = shareElements(pillars)
  const elementOfGroup = (group: GodGroup) => elementAfter(own, godGroups.indexOf(group))
  const shareOf = (group: GodGroup) => shares[elementOfGroup(group)]
  const groupOf = (character: string) => godGroups[elementSteps(own, elementOf(character) || character)]
  const support = shareOf('比劫') + shareOf('印星')
  const isStrong = support >= 45
  const [useful, liked, feared] = chooseGods(isStrong, shareOf).map(elementOfGroup)

  return {
    ...{ pillars, own, shares, support, isStrong, useful, liked, feared, shareOf, groupOf, elementOfGroup },
    strength: isStrong ? '身强' : '身弱',
    /** 调候: winter wants fire and summer water, whatever the balance says. */
    climate: '亥子丑'.includes(siZhu.yue.zhi) ? '火' : '巳午未'.includes(siZhu.yue.zhi) ? '水' : '',
    /** Whether a stem, a branch or an element helps. */
    helps: (character: string) => [useful, liked].includes(elementOf(character) || character),
    /** Where a group stands among the seven other characters: "月干丙比肩". */
    locate: (group: GodGroup) =>
      pillars.flatMap(({ label, gan, zhi, ganShiShen, zhiShiShen }) => [
        ...(label !== '日' && groupOf(gan) === group ? [`${label}干${gan}${ganShiShen}`] : []),
        ...(groupOf(zhi) === group ? [`${label}支${zhi}${zhiShiShen}`] : []),
      ]),
  }
}

/** The useful, the liked and the feared. */
function chooseGods(isStrong: boolean, shareOf: (group: GodGroup) => number): GodGroup[] {
  if (isStrong && shareOf('印星') > shareOf('比劫')) return ['财星', '食伤', '印星']
  if (isStrong) return [shareOf('官杀') >= shareOf('食伤') ? '官杀' : '食伤', '财星', '比劫']
  const heaviest = (['官杀', '财星', '食伤'] as const).reduce((one, other) =>
    shareOf(other) > shareOf(one) ? other : one,
  )
  return heaviest === '财星' ? ['比劫', '印星', heaviest] : ['印星', '比劫', heaviest]
}
