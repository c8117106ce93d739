import { practitionerId } from '@server/base/people'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import { onRightsMoved } from '@server/base/rights'
import { type PractitionerBrand, toBrand } from '@/workspace/practitioner/practitioner'

const brands = keep((): { userId: string; brand: Partial<PractitionerBrand> }[] => [
  {
    userId: practitionerId,
    brand: {
      brandName: '砚秋书房',
      title: '子平命理咨询师',
      sealText: '砚秋之印',
      slogan: '言必有据，断必留余',
      contact: '绍兴仓桥直街 · 微信 yanqiu-shufang',
    },
  },
])

const findKept = (userId: string) => brands.records.find((one) => one.userId === userId)

export const readBrand = (userId: string) => toBrand(findKept(userId)?.brand)

export function saveBrand(userId: string, brand: Partial<PractitionerBrand>): void {
  const kept = findKept(userId)
  if (kept) Object.assign(kept.brand, brand)
  else brands.records.push({ userId, brand })
}

onRightsMoved((fromId, toId) => {
  const kept = findKept(fromId)
  if (kept && !findKept(toId)) kept.userId = toId
})

addPersonalData('profile', 'reportSignature', ownRecords(brands))
