import { BrandConfig } from '@/core/config/brandConfig'
import { path } from '@/core/server/path'
import { recordReader } from '@/core/server/recordReader'

export interface GrowthLevel {
  level: number
  name: string
  /** The credits at which it begins. */
  exp: number
}

export type HonourKind = 'achievement' | 'title'

interface Honour {
  code: string
  name: string
  desc: string
  earned: boolean
  earnedAt?: string
}
export type GrowthAchievement = Honour & { icon: string }
export type GrowthTitle = Honour & { equipped: boolean }
export type GrowthCardSubject = Honour & { kind: HonourKind }

interface Standing {
  level: number
  levelName: string
  totalExp: number
  currentStreak: number
  maxStreak: number
}

export interface GrowthProfile extends Standing {
  levels: GrowthLevel[]
  levelStartExp: number
  /** None at the top of the ladder. */
  nextLevelExp: number | null
  achievements: GrowthAchievement[]
  equippedTitle: { code: string; name: string } | null
}

/** What anybody with the link sees of an honour. */
export interface GrowthCardView extends Standing, Pick<Honour, 'name' | 'desc' | 'earnedAt'> {
  nickname: string
  avatar?: string | null
  type: string
}

const blankHonour = { code: '', name: '', desc: '', earned: false }
const blankStanding: Standing = { level: 1, levelName: '', totalExp: 0, currentStreak: 0, maxStreak: 0 }

export const toTitle = recordReader<GrowthTitle>({ ...blankHonour, equipped: false })

export const toGrowthProfile = recordReader<GrowthProfile>({
  ...blankStanding,
  levels: [{ level: 1, name: '', exp: 0 }],
  levelStartExp: 0,
  nextLevelExp: null,
  achievements: [{ ...blankHonour, icon: '' }],
  equippedTitle: null,
})

export const toGrowthCard = recordReader<GrowthCardView>({
  ...blankStanding,
  name: '',
  desc: '',
  nickname: '',
  type: 'achievement',
})

export const growthMotto = '每天学一点，日日有精进'

export const nameHonourKind = (kind: string) => (kind === 'title' ? '称号' : '成就')

export const growthCardPath = (userId: string, code: string, kind: HonourKind) =>
  path`/pkg-common/growth-card/index?uid=${userId}&code=${code}&type=${kind}`

export const announceHonour = ({ name, kind }: GrowthCardSubject) =>
  `我在${BrandConfig.name}获得了「${name}」${nameHonourKind(kind)}，邀你同修`

/** In percent. */
export function measureLevelProgress({ totalExp, levelStartExp, nextLevelExp }: GrowthProfile): number {
  const span = (nextLevelExp ?? levelStartExp) - levelStartExp
  return span <= 0 ? 100 : Math.min(100, Math.max(0, Math.round(((totalExp - levelStartExp) / span) * 100)))
}

export function describeNextLevel({ levels, level, totalExp, nextLevelExp }: GrowthProfile): string {
  const next = levels.find((one) => one.level === level + 1)
  if (!next || nextLevelExp === null) return '已至宗师 · 学海无涯'
  return `距「${next.name}」还差 ${Math.max(0, nextLevelExp - totalExp)} 学分`
}

const iconsInPlace: Partial<Record<string, string>> = { 'door-open': 'book-open', footprints: 'map' }
export const mapAchievementIcon = (icon: string) => iconsInPlace[icon] ?? icon

export const countEarned = (honours: Honour[]) =>
  `已获得 ${honours.filter(({ earned }) => earned).length}/${honours.length}`
