import { confirm } from './dialogs'
import { sendRequest } from './http'

/** In the place of WeChat's own payment sheet: asks, and tells the stand-in server what WeChat would. */
export async function payWithFakeWechat(order: Record<string, string>): Promise<void> {
  const question = { title: '微信支付（模拟）', message: '不会扣真钱。', confirmText: '付款' }
  if (!(await confirm(question))) throw Object.assign(new Error('requestPayment:fail cancel'), { code: -2 })
  const url = `${import.meta.env.VITE_API_ORIGIN ?? ''}/api/v1/dev/wechat/app-payments`
  const { status } = await sendRequest({ url, method: 'POST', body: order })
  if (status !== 200) throw new Error('requestPayment:fail')
}
