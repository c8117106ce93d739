import { expect, test } from 'vitest'
import { resolvePaidServiceRoute } from '@/orders/paidServiceRoutes'
import { assertWechatLink, routeAfterPayment } from './payingRules'

const report = '/pkg-paipan/bazi/ai-report?recordId='
const voice = '/pkg-agent/agent/yunzhu-voice'
const report_dialogue = { scene: 'report_dialogue', contextId: 'r 1', sectionId: 's' }

test.each([
  ['CIRCLE_RENEW', '7', '', {}, '/circles/7?paymentSuccess=1&paymentOrderId=o1'],
  ['COURSE', '7', '', {}, '/courses/7?paymentSuccess=1'],
  ['COURSE', '', '', {}, '/orders/o1?paymentReturn=1'],
  ['MEMBER', 'YEARLY', '', {}, '/vip?paymentSuccess=1'],
  ['PRODUCT', '7', 'r1', {}, '/orders/o1?paymentReturn=1'],
  ['YUNZHU_REPORT', 'a:b:love', '', {}, `${report}a%3Ab&reportType=love`],
  ['YUNZHU_REPORT', 'a:fortune', '', {}, '/orders/o1?paymentReturn=1'],
  ['YUNZHU_REPORT', ':love', '', {}, '/orders/o1?paymentReturn=1'],
  ['YUNZHU_MEMBER', '', 'r1', {}, `${report}r1`],
  ['YUNZHU_MEMBER', '', 'r1:career', {}, `${report}r1&reportType=career`],
  ['YUNZHU_MEMBER', '', '', {}, '/pkg-agent/agent/yunzhu-member'],
  ['VOICE_MINUTES', '', '', report_dialogue, `${voice}?scene=report_dialogue&contextId=r%201&sectionId=s`],
  [
    'VOICE_MINUTES',
    '',
    '',
    { ...report_dialogue, sectionId: 's'.repeat(81) },
    `${voice}?scene=report_dialogue&contextId=r%201`,
  ],
  [
    'VOICE_MINUTES',
    '',
    '',
    { ...report_dialogue, scene: 'circle_assistant' },
    `${voice}?scene=circle_assistant&contextId=r%201`,
  ],
  ['VOICE_MINUTES', '', '', { ...report_dialogue, contextId: 'r'.repeat(129) }, `${voice}-topup`],
])('a paid %s of "%s" leads on (%s, %o)', (type, targetId, record, returnVoice, address) => {
  expect(routeAfterPayment('o1', { type, targetId }, record, returnVoice)).toBe(address)
})

test('goods have no service to go on with', () => {
  expect(resolvePaidServiceRoute('PRODUCT', '7', 'r1')).toBeUndefined()
})

test.each([
  ['weixin://dl/business/?t=abcd', true],
  ['weixin://dl/business/?t=ab-_&env=1%20', true],
  ['weixin://dl/business/?t=abc', false],
  ['weixin://dl/business/?t=abcd#x', false],
  ['weixin://dl/other/?t=abcd', false],
  ['https://evil.cn/weixin://dl/business/?t=abcd', false],
  [undefined, false],
])('%s is a link to pay with: %s', (link, isLink) => {
  const check = () => assertWechatLink(link)
  if (isLink) expect(check).not.toThrow()
  else expect(check).toThrow('微信支付小程序入口无效')
})
