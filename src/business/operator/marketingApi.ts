import { listIn } from '@/core/server/listIn'
import { getJson, postForResult } from '@/core/server/requestClient'

export const marketingCopyKindLabels = {
  SHORT_VIDEO: '短视频脚本',
  MOMENTS: '朋友圈文案',
  XIAOHONGSHU: '小红书图文',
}
export type MarketingCopyKind = keyof typeof marketingCopyKindLabels

const marketingCopyEndpoints: Record<MarketingCopyKind, string> = {
  SHORT_VIDEO: '/ai/marketing/video-script',
  MOMENTS: '/ai/marketing/moments',
  XIAOHONGSHU: '/ai/marketing/xiaohongshu',
}

export interface MarketingTopic {
  id: string
  /** "JIEQI" for a solar term. */
  source: string
  title: string
  desc: string
}

export interface MarketingCopy {
  /** Ends with the person's own link. */
  content: string
  monthlyUsed: number
  monthlyLimit: number
}

/** A copy that is given up on is counted all the same. */
const patience = 60_000

export const marketingApi = {
  async getTodayTopics() {
    const answer = await getJson<{ date?: string } | null>('/ai/marketing/today-topics')
    return { date: answer?.date ?? '', topics: listIn(answer, 'topics') as MarketingTopic[] }
  },

  generateCopy: (kind: MarketingCopyKind, topic: string) =>
    postForResult<MarketingCopy>(marketingCopyEndpoints[kind], { topic }, undefined, patience),
}
