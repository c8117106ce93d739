import type { Transformation, ZiweiChart } from './ziweiChart'

/** 三方四正, or where a palace's stem sends the four transformations. */
export type RelationMode = 'sanhe' | 'feihua'

export interface Relation {
  /** The palace at its far end. */
  to: number
  hua?: Transformation
}

const groupOf = (index: number) => [0, 4, 6, 8].map((step) => (index + step) % 12)

/** What ties a palace to others. What it transforms in itself leads nowhere. */
export function findRelations({ palaces }: ZiweiChart, index: number, mode: RelationMode): Relation[] {
  const relations =
    mode === 'sanhe'
      ? groupOf(index).map((to) => ({ to }))
      : (palaces[index].feihua ?? []).map(({ target, hua }) => ({ to: target, hua }))
  return relations.filter(({ to }) => to !== index)
}

export function describeRelations({ palaces }: ZiweiChart, index: number, mode: RelationMode): string {
  const { name, ganzhi, feihua = [] } = palaces[index]
  const nameOf = (at: number) => palaces[at].name
  if (mode === 'sanhe') return `${name} 三方四正：${groupOf(index).map(nameOf).join(' · ')}`
  const flights = feihua.map(({ star, hua, target }) =>
    target === index ? `${star}自化${hua}` : `${star}${hua}→${nameOf(target)}`,
  )
  return `${name} ${ganzhi[0]}干飞化：${flights.join(' · ') || '四化星不在盘中'}`
}
