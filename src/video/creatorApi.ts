import { listIn } from '@/core/server/listIn'
import { getJson, getRecord, putJson } from '@/core/server/requestClient'

export interface CreatorOverview {
  followers: number
  totalViews: number
  totalLikes: number
  /** Yuan, as all money here. */
  totalEarnings: number
}

export type CreatorMetric = 'views' | 'likes' | 'followers' | 'earnings'
export type CreatorFigures = Partial<Record<CreatorMetric, number>>

export interface CreatorWork extends CreatorFigures {
  id: string
  title: string
  cover?: string
  videoUrl?: string
  comments?: number
  publishTime?: string
  /** "removed" when it has been taken down. */
  status?: string
  selfOnly?: boolean
}

export interface CreatorAnalytics {
  /** Day by day, today last. */
  viewTrend: CreatorFigures[]
  videoMetrics: CreatorWork[]
}

export interface CreatorSettings {
  profile?: Partial<Record<'nickname' | 'avatar' | 'bio' | 'specialty' | 'website', string>>
  notify?: Record<string, boolean>
  privacy?: Record<string, boolean>
}

export interface CreatorRevenue {
  totalRevenue?: number
  withdrawable?: number
}

export interface CreatorEarningRecord {
  type: string
  product: string
  time: string
  amount: number
}

export interface CreatorSaleRecord {
  image: string
  title: string
  /** What the order came to. */
  sales: number
  time: string
  /** The creator's share. */
  revenue: number
}

export const getCreatorOverview = () => getRecord<CreatorOverview>('/videos/creator/overview')

export const getCreatorWorks = async () =>
  listIn(await getJson('/videos/creator/videos'), 'items') as CreatorWork[]

export async function getCreatorAnalytics(): Promise<CreatorAnalytics> {
  const answer = await getJson('/videos/creator/analytics')
  return {
    viewTrend: listIn(answer, 'viewTrend'),
    videoMetrics: listIn(answer, 'videoMetrics') as CreatorWork[],
  }
}

export const getCreatorSettings = async () =>
  (await getJson<CreatorSettings | null>('/videos/creator/settings')) ?? {}

export async function saveCreatorSettings(settings: CreatorSettings): Promise<void> {
  const { success, message } = Object(await putJson('/videos/creator/settings', settings))
  if (success !== true) throw new Error(message || '保存失败')
}

export async function getCreatorEarnings() {
  const [revenue, earnings, sales] = await Promise.all([
    getRecord<CreatorRevenue>('/videos/creator/revenue'),
    getJson('/videos/creator/earnings/preview'),
    getJson('/videos/creator/sales'),
  ])
  return {
    ...revenue,
    earnings: listIn<CreatorEarningRecord>(earnings, 'items'),
    sales: listIn<CreatorSaleRecord>(sales, 'items'),
  }
}
