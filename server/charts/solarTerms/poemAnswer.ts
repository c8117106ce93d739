import { compose } from '@server/ai/compose'
import type { SolarTermInfo } from '@/charts/seasons/terms/solarTermInfo'
import { poemNotes } from './poemNotes'

export function appreciatePoem({ name, poem, sanhou }: SolarTermInfo): string {
  const { poet, reading } = poemNotes[name]
  const pentads = sanhou.map((pentad) => pentad.name).join('、')
  return compose(
    poet,
    reading,
    `${name}的三候是${pentads}。不妨带着《${poem.title}》到户外对一对，看诗人留下了什么，又略去了什么。`,
  )
}
