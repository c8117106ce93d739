import { reactive } from 'vue'
import { isRecord } from '@/core/server/isRecord'
import { getJson } from '@/core/server/requestClient'
import { createSingleFlight } from '@/core/server/singleFlight'
import { defaultServiceEmail, webBaseUrl } from './buildSettings'

/** What the app calls itself and where it can be reached. The server may change every word of it. */
export const BrandConfig = reactive({
  name: '墨灯国学',
  nameShort: '墨灯',
  nameEn: 'VEXO',
  slogan: '探寻东方智慧',
  sloganAlt: '观天地 · 明心性',
  tagline: '国学知识平台',
  copyright: '墨灯国学 · 让国学回归生活',
  qrGuide: '长按识别 · 开启国学之旅',
  logoUrl: '',
  primaryColor: '#c41e3a',
  /** Where shared links lead. */
  h5Url: webBaseUrl,
  servicePhone: '',
  serviceEmail: defaultServiceEmail,
  serviceWechat: '',
  serviceWechatQrUrl: '',
  companyName: '',
  platformName: '墨灯国学',
})
type BrandField = keyof typeof BrandConfig

/** The server has other names for these. */
const brandConfigFieldMap: Partial<Record<BrandField, string>> = {
  name: 'siteName',
  nameShort: 'siteNameShort',
  nameEn: 'siteNameEn',
}

/** What there may be none of. */
const brandBlankableKeys: BrandField[] = [
  'logoUrl',
  'servicePhone',
  'serviceWechat',
  'serviceWechatQrUrl',
  'companyName',
]

const reuseTime = 30_000
const brandConfigLoadState = { share: createSingleFlight<void>(), answeredAt: 0 }

/** Never rejects: without an answer the app keeps the words it has. */
export async function loadBrandConfig(): Promise<void> {
  const { share, answeredAt } = brandConfigLoadState
  if (Date.now() - answeredAt >= reuseTime) await share('', fetchBrandConfig)
}

async function fetchBrandConfig(): Promise<void> {
  const answer = await getJson('/system/public/brand-config').catch(() => null)
  if (!isRecord(answer)) return
  brandConfigLoadState.answeredAt = Date.now()
  for (const field of Object.keys(BrandConfig) as BrandField[]) {
    const value = answer[brandConfigFieldMap[field] ?? field]
    if (typeof value !== 'string') continue
    if (field === 'serviceEmail') BrandConfig.serviceEmail = value.trim() || defaultServiceEmail
    else if (value || brandBlankableKeys.includes(field)) BrandConfig[field] = value
  }
}
