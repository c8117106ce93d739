import { calligrapherId, merchantId, teaMasterId } from '@server/base/accounts'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import type { ApplicationFacts } from '@/business/merchant/joining/application'

/** Becomes a shop when it is signed, and stays that shop's file of papers. The identity number is checked, not kept. */
export interface Application extends ApplicationFacts {
  userId: string
  /** How the papers stand. */
  review: 'DRAFT' | 'PENDING' | 'APPROVED' | 'REJECTED'
  rejectReason?: string
  contactPhone: string
  consentAt: string
  createdAt: string
  reviewedAt?: string
}

const specimen = '/api/v1/pictures/goods/paper.svg'

type Given = Pick<
  Application,
  | 'userId'
  | 'shopName'
  | 'unifiedSocialCreditCode'
  | 'legalRepresentative'
  | 'registeredAddress'
  | 'contactPhone'
  | 'categoryIds'
>

const approved = (days: number, reviewedDays: number, given: Given): Application => ({
  merchantType: 'INDIVIDUAL',
  contactName: given.legalRepresentative,
  businessLicense: specimen,
  idCardFront: specimen,
  idCardBack: specimen,
  licenseLongTerm: true,
  qualificationFiles: [],
  review: 'APPROVED',
  consentAt: daysAgo(days),
  createdAt: daysAgo(days),
  reviewedAt: daysAgo(reviewedDays),
  ...given,
})

export const applications = keep(() => [
  approved(415, 48, {
    userId: merchantId,
    shopName: '松烟阁',
    unifiedSocialCreditCode: '92341002MA00000031',
    legalRepresentative: '汪墨耕',
    registeredAddress: '安徽省黄山市屯溪区老街 128 号',
    contactPhone: '13800000003',
    categoryIds: ['wenfang', 'wenchuang'],
  }),
  approved(9, 7, {
    userId: teaMasterId,
    shopName: '听泉茶室',
    unifiedSocialCreditCode: '92350782MA00000112',
    legalRepresentative: '陆听泉',
    registeredAddress: '福建省武夷山市星村镇九曲路 16 号',
    contactPhone: '13800000011',
    categoryIds: ['chadao'],
  }),
  approved(2.2, 0.3, {
    userId: calligrapherId,
    shopName: '临池书屋',
    unifiedSocialCreditCode: '92330602MA00000083',
    legalRepresentative: '顾临池',
    registeredAddress: '浙江省绍兴市越城区蕺山街 9 号',
    contactPhone: '13800000008',
    categoryIds: ['shufa', 'wenfang'],
  }),
])

export const findApplication = (id: string) => applications.records.find(({ userId }) => userId === id)

addPersonalData('profile', 'merchantApplication', ownRecords(applications, ['rejectReason']))
