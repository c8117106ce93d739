import type { JinkoujueChart, JinkoujuePosition, JinkoujueRole } from '@/charts/jinkoujue/jinkoujueChart'
import { isInSeason } from './elements'
import type { Subject } from './subjects'
import { judge, type Sign } from './verdict'

/** The place that a subject is read from, and the moves that further or hinder it. */
const subjectPlaces: Record<Subject, { role?: JinkoujueRole; helps?: string; hinders: string }> = {
  general: { hinders: '鬼动' },
  career: { role: '贵神', helps: '官动', hinders: '财动' },
  study: { role: '贵神', helps: '官动', hinders: '财动' },
  wealth: { role: '将神', helps: '财动', hinders: '贼动' },
  love: { role: '将神', hinders: '妻动' },
  lost: { role: '将神', helps: '财动', hinders: '贼动' },
  arrival: { hinders: '鬼动' },
  health: { role: '将神', hinders: '鬼动' },
  lawsuit: { role: '贵神', helps: '官动', hinders: '鬼动' },
  home: { role: '地分', hinders: '贼动' },
  travel: { hinders: '鬼动' },
}

export const strengthOf = ({ wangShuai }: JinkoujuePosition) =>
  isInSeason(wangShuai) ? 1 : wangShuai === '休' ? 0 : -1

const strengths = ['这一位无力，条件还欠缺', '这一位气平，须靠人力', '这一位有气，事情有根基']

/** The used line comes first, then the place of the subject, the moves between the four, and the lesson. */
export function judgeJinkoujue(
  { positions, dongYao, keTi }: Pick<JinkoujueChart, 'positions' | 'dongYao' | 'keTi'>,
  subject: Subject,
) {
  const used = positions.find(({ isYong }) => isYong)!
  const { role = used.role, helps, hinders } = subjectPlaces[subject]
  const place = positions.find((position) => position.role === role)!
  const [help, hindrance] = [helps, hinders].map((move) => dongYao.find(({ name }) => name === move))
  const readPlace = (position: JinkoujuePosition, called: string, weight: number): Sign => [
    weight * strengthOf(position),
    `${called}${position.char}在月令为“${position.wangShuai}”`,
    strengths[strengthOf(position) + 1],
  ]
  const lucks = { auspicious: 1, neutral: 0, inauspicious: -1 }
  const lesson = Math.sign(keTi.reduce((sum, { luck }) => sum + lucks[luck], 0))
  const named = keTi.find(({ luck }) => lucks[luck] === lesson)
  const signs: Sign[] = [
    ...(place === used
      ? [readPlace(used, `用爻${used.role}`, 2)]
      : [readPlace(used, `用爻${used.role}`, 1), readPlace(place, `所问看${role}，${role}`, 1)]),
    ...(help ? [[2, `${help.positions}，成${help.name}`, '正合所问'] satisfies Sign] : []),
    ...(hindrance ? [[-1, `${hindrance.positions}，成${hindrance.name}`, '正犯所问'] satisfies Sign] : []),
    ...(lesson && named
      ? [[lesson, `课成${named.name}`, lesson > 0 ? '四位相助' : '四位相碍'] satisfies Sign]
      : []),
  ]
  return { used, place, help, hindrance, verdict: judge(subject, signs) }
}
