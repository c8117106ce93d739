import { requestAppleGuest } from '@/core/purchaseIdentity/appleGuest'
import { getRecord, putJson } from '@/core/server/requestClient'
import {
  brandFields,
  type PractitionerBrand,
  type PractitionerProfile,
  type PractitionerProStatus,
  type ProStanding,
  toBrand,
} from './practitioner'

const toStanding = (sent?: Partial<ProStanding>): ProStanding => ({
  isPro: Boolean(sent?.isPro),
  expireAt: sent?.expireAt ?? undefined,
  daysLeft: sent?.daysLeft ?? 0,
  price: sent?.price ?? undefined,
  period: sent?.period || '月',
})

const toStatus = (sent: Partial<PractitionerProStatus>): PractitionerProStatus => ({
  ...toStanding(sent),
  plans: sent.plans ?? [],
})

export const practitionerApi = {
  async getPractitionerProfile(): Promise<PractitionerProfile> {
    const { name, brand, stats, pro } = await getRecord<Partial<PractitionerProfile>>('/practitioner/profile')
    return {
      name: name ?? '',
      brand: toBrand(brand),
      stats: { clientCount: 0, reportCount: 0, caseCount: 0, joinDays: 0, ...stats },
      pro: toStanding(pro),
    }
  },

  getPractitionerProStatus: () =>
    getRecord<Partial<PractitionerProStatus>>('/practitioner/pro').then(toStatus),

  /** The plans alone, for somebody on an iPhone who has neither an account nor a purchase. */
  getAppleProOptions: () =>
    requestAppleGuest<Partial<PractitionerProStatus>>(
      '/apple-iap/direct/options?businessType=PRACTITIONER_PRO',
      {
        method: 'GET',
      },
    ).then(toStatus),

  saveBrandSignature: (brand: PractitionerBrand) =>
    putJson(
      '/practitioner/brand',
      Object.fromEntries(brandFields.map((field) => [field, brand[field].trim()])),
    ),
}
