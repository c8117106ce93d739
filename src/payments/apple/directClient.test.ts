import { readerId } from '@server/base/accounts'
import { answerWith } from '@server/testing/answerWith'
import { beforeEach, expect, test } from 'vitest'
import { clearSession } from '@/core/session/session'
import { connectAppStore, createFakeAppleProvider } from '@/platform/native/fakeApplePurchases'
import { setPaymentProviders } from '@/platform/payments'
import { signIn } from '@/testing/signIn'
import type { DirectDeliveryResult } from './delivery'
import { checkDirectFulfillment, getAccountDirectOwner, loadDirectCatalog } from './directClient'
import type { DirectPurchaseIntent } from './journal'

beforeEach(() => {
  clearSession()
  signIn()
})

const intent: DirectPurchaseIntent = {
  intentId: '1b6f3d52-8c1e-4a57-9d34-5e2a7c90b101',
  businessType: 'COURSE',
  targetId: 'general',
  mappingRevision: 'm1',
  productType: 'CONSUMABLE',
}
const { businessType, targetId, ...reserved } = intent
const reply = {
  ...reserved,
  success: true,
  accountReference: readerId,
  ownerUserId: readerId,
  transactionId: '7',
  productId: 'p',
  environment: 'Production',
  ledgerScope: 'PRODUCTION',
} as const

type Change = Partial<Record<keyof DirectDeliveryResult, unknown>>
const unsure = '原 Apple 交易交付结果待核，请勿重复购买'

test.each<[string, Change | undefined]>([
  ['', {}],
  [unsure, undefined],
  [unsure, { success: false }],
  [unsure, { intentId: readerId }],
  [unsure, { accountReference: intent.intentId }],
  [unsure, { transactionId: '8' }],
  [unsure, { mappingRevision: 'm2' }],
  [unsure, { environment: 'Sandbox' }],
  [unsure, { fulfillment: { businessType, targetId, granted: true } }],
  [
    '原商品与交付目标不匹配，请保留原交易',
    { fulfillment: { businessType, targetId: 'x', orderId: '1', granted: true } },
  ],
])('a delivery is taken only when all of it is right: %s', (message, change) => {
  const fulfillment = { businessType, targetId, orderId: '1', granted: true }
  const answer = change && ({ ...reply, fulfillment, ...change } as DirectDeliveryResult)
  const check = () => checkDirectFulfillment(answer, getAccountDirectOwner(), intent, 'p', '7')
  if (message) expect(check).toThrow(message)
  else check()
})

test.each([
  ['YUNZHU_REPORT', 'r1', { targetId: 'r1:general', subjectId: 'r1' }, ''],
  ['YUNZHU_REPORT', undefined, { targetId: 'r9:general', subjectId: 'r9' }, ''],
  ['YUNZHU_REPORT', 'r1', { targetId: 'general', subjectId: 'r1' }, '原报告与交付记录不匹配'],
  ['YUNZHU_REPORT', 'r1', { targetId: 'r2:general', subjectId: 'r2' }, '原报告与交付记录不匹配'],
  ['YUNZHU_REPORT', undefined, { targetId: 'general' }, '原报告与交付记录不匹配'],
  ['VOICE_MINUTES', 'r1', { targetId: 'r1' }, ''],
  ['VOICE_MINUTES', 'r1', { targetId: 'general' }, '原续聊报告与交付目标不匹配'],
  ['VOICE_MINUTES', undefined, { targetId: 'general' }, ''],
] as const)('%s about %s, delivered as %o: %s', (businessType, subjectId, delivered, message) => {
  const fulfillment = { businessType, orderId: '1', granted: true as const, ...delivered }
  const buyer = getAccountDirectOwner()
  const check = () =>
    checkDirectFulfillment({ ...reply, fulfillment }, buyer, { ...intent, businessType, subjectId }, 'p')
  if (message) expect(check).toThrow(message)
  else check()
})

const pro = {
  businessType: 'PRACTITIONER_PRO',
  targetId: 'practitioner_pro_monthly',
  productId: 'modeng.coins.60',
  productType: 'NON_RENEWING_SUBSCRIPTION',
  mappingRevision: 'm1',
  title: '月卡',
} as const
const offer = { productid: pro.productId, price: 6, pricelocal: 'currency=CNY', localizedPrice: ' ' }

test.each([
  [[], offer, []],
  [[pro], offer, [{ title: '月卡', price: 6, currency: 'CNY', priceText: '¥6' }]],
  [[pro, { ...pro, productType: 'CONSUMABLE' }], offer, 'Apple 商品与本次内容映射待核'],
  [[{ ...pro, targetId: 'practitioner_pro_daily' }], offer, 'Apple 商品与本次内容映射待核'],
  [[pro], { ...offer, price: '' }, 'App Store 对应商品尚未生效，请稍后核对'],
  [[pro], { ...offer, productid: 'other' }, 'App Store 对应商品尚未生效，请稍后核对'],
])('the catalogue %o with %o is sold as %o', async (items, sold, outcome) => {
  setPaymentProviders([createFakeAppleProvider(connectAppStore())])
  answerWith(({ call }) => [
    200,
    { code: 200, data: call.includes('/quote') ? [sold] : { configured: true, items } },
  ])
  const { businessType, targetId } = items[0] ?? pro
  const loaded = await loadDirectCatalog({ businessType, targetId }).catch(({ message }) => message)
  if (typeof outcome === 'string') expect(loaded).toBe(outcome)
  else expect(loaded).toMatchObject(outcome)
})
