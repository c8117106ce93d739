import { partnerApi } from '@/business/partners/partnerApi'
import { parsePartnerNumber } from '@/business/partners/partnerNumber'
import type { StationConfig } from '@/business/partners/station'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, postJson, putJson } from '@/core/server/requestClient'

export interface PromotionMaterial {
  id: string
  /** "poster", "copy" or "qrcode". */
  type: string
  title: string
  content: string
  imageUrl: string
  tags: string[]
  usageCount: number
}

export interface StationTemplate {
  id: string
  name: string
  desc: string
  tabs: string[]
  modules: string[]
}

type SentTemplate = StationTemplate & { preview: Partial<Pick<StationTemplate, 'tabs' | 'modules'>> }

export type StationSettings = Pick<StationConfig, 'name' | 'intro' | 'logo' | 'themeColor' | 'templateId'>

/** How the own station looks, and what it is promoted with. */
export const promotionApi = {
  async getMyStationMaterials(): Promise<PromotionMaterial[]> {
    const { id } = await partnerApi.getMyStation()
    const answer = await getJson(path`/station/promotion/materials?stationId=${id}`)
    return listIn<PromotionMaterial>(answer).map((sent) => ({
      id: String(sent.id),
      type: sent.type || 'poster',
      title: sent.title || '',
      content: sent.content || '',
      imageUrl: sent.imageUrl || '',
      tags: sent.tags ?? [],
      usageCount: parsePartnerNumber(sent.usageCount),
    }))
  },

  useStationMaterial: (id: string) => postJson(path`/station/promotion/materials/${id}/use`, {}),

  async getStationTemplates(): Promise<StationTemplate[]> {
    return listIn<SentTemplate>(await getJson('/station/templates/list'), 'items').map((sent) => ({
      id: sent.id ?? '',
      name: sent.name ?? '',
      desc: sent.desc || '',
      tabs: sent.preview?.tabs ?? [],
      modules: sent.preview?.modules ?? [],
    }))
  },

  updateStationConfig: (settings: StationSettings) => putJson('/station/my', settings),
}
