import { readerId } from '@server/base/accounts'
import { findApplication } from '@server/business/merchant/joining/applications'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { readStorage, writeStorage } from '@/platform/storage'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const draftKey = 'draft:merchant-application'
const draft = {
  shopName: '砚边小铺',
  unifiedSocialCreditCode: '92330106ma2b000001',
  legalRepresentative: '林砚',
  registeredAddress: '杭州市西湖区孤山路 1 号',
  businessLicense: 'a.png',
  idCardFront: 'b.png',
  idCardBack: 'c.png',
  licenseLongTerm: true,
  contactName: '林砚',
  contactPhone: '13800000001',
  categories: ['wenfang'],
  privacyConsent: true,
  complianceDeclaration: true,
}

test.each<[string, 'there' | 'back', string]>([
  ['POST /merchant/apply', 'back', '提交成功'],
  ['POST /merchant/submit', 'there', '提交成功'],
  ['POST /merchant/submit', 'back', '您已提交过入驻申请'],
])(
  'when %s fails on its way %s, the next try ends with an application in review',
  async (call, where, told) => {
    signIn()
    writeStorage(draftKey, { changes: draft })
    await visit('/pkg-merchant/apply/index')
    await fill('身份证号', '11010519491231002X')
    cutRoad(call, where)
    await press(/提交审核/)
    await screen.findByText(/网络/)
    expect(readStorage(draftKey)).toHaveProperty('changes', draft) // all but the identity number
    await press(/提交审核/)
    await screen.findByText(told)
    await screen.findByRole('heading', { name: '审核中' })
    expect(findApplication(readerId)).toMatchObject({
      review: 'PENDING',
      unifiedSocialCreditCode: '92330106MA2B000001',
    })
  },
)
