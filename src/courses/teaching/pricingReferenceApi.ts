import { toQuery } from '@/core/server/path'
import { getJson } from '@/core/server/requestClient'

export interface PriceQuestion {
  /** What is priced, such as "COURSE". */
  bizType?: string
  categoryLevel1?: string
  categoryLevel2?: string
  currentPrice?: number
}

type PriceBand = { min: number; max: number }

/** What similar things cost, in yuan. */
export interface PriceReference {
  sampleSize: number
  /** Missing where there are too few. */
  distribution?: PriceBand & Record<'avg' | 'median' | 'p25' | 'p75', number>
  currentPriceHint?: string
  qualityBand?: PriceBand
  salesBand?: PriceBand
  suggestion?: { text: string }
  disclaimer?: string
}

export const pricingReferenceApi = {
  getReference: ({ bizType, categoryLevel1, categoryLevel2, currentPrice }: PriceQuestion) =>
    getJson<PriceReference | null>(
      `/pricing/reference?${toQuery({ bizType, categoryLevel1, categoryLevel2, currentPrice })}`,
    ),
}
