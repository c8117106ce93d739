import { toQuery } from '@/core/server/path'
import { getJsonSilent } from '@/core/server/requestClient'
import { analytics } from '@/core/shell/analytics'

/** Where it stands: under a certificate, a classic, a post, a new level, or a solar term. */
export type TouchpointScene =
  'cert_next_course' | 'classic_course' | 'circle_course' | 'levelup_course' | 'jieqi_gift'

/** What the server recommends at one place of a page. */
export interface TouchpointRecord {
  /** "product", "member", or anything else for a course. */
  skuType: string
  skuId: string
  title: string
  /** Why it is shown. */
  reason: string
  cover?: string
  /** A web path. */
  link: string
}

export const touchpointApi = {
  /** Never rejects: without a usable answer there is no card. */
  async get(
    scene: TouchpointScene,
    context?: Record<string, unknown>,
  ): Promise<{ show: boolean; card?: TouchpointRecord }> {
    const query = toQuery({ scene, ctx: context && JSON.stringify(context) })
    const answer = await getJsonSilent(`/recommend/touchpoint?${query}`).catch(() => null)
    const { show, card } = Object(answer) as { show?: boolean; card?: TouchpointRecord }
    return show === true && card?.skuId && card.link ? { show, card } : { show: false }
  },
}

export const trackTouchpoint = (
  scene: TouchpointScene,
  phase: 'view' | 'click',
  extra: Record<string, unknown>,
): void => analytics.custom('touchpoint', { tp: scene, phase, ...extra })
