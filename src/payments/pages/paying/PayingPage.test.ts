import { orders } from '@server/orders/orders'
import { payWhatWaits } from '@server/testing/payWhatWaits'
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { currentPagePath, navigate } from '@/core/navigation/navigation'
import { clearSession } from '@/core/session/session'
import { holdRoad } from '@/testing/cutRoad'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

vi.mock('@/platform/openUrl')

test('who has bought from a live and paid by Alipay is back in the live', async () => {
  signIn()
  const { id, amount } = orders.records.find(({ status }) => status === 'PENDING')!
  await visit(`/pkg-shop/paying/index?orderId=${id}&method=alipay&returnLiveRoomId=6009`)
  await screen.findByText(/请在支付宝完成付款/)
  expect(payWhatWaits()).toEqual([-amount])
  await press('我已完成付款，查询结果')
  await expect.poll(currentPagePath).toBe('/pkg-live/watch/index?id=6009')
})

test('a visitor signs in first, sees no amount until it is known, and is led on after paying', async () => {
  const { id, amount } = orders.records.find(({ status }) => status === 'PENDING')!
  clearSession()
  const stack = await visit(`/pkg-shop/paying/index?orderId=${id}&method=alipay`)
  await screen.findByText('登录后继续付款')

  navigate('/pkg-auth/login/index')
  await expect.poll(currentPagePath).toContain('login')
  signIn()
  const held = holdRoad(`GET /shop/orders/${id}/current`)
  await stack.back()
  const goOn = await held
  await screen.findByText('等待支付')
  expect(screen.queryByText('0.00')).toBeNull()
  goOn()

  await screen.findByText(/请在支付宝完成付款/)
  screen.getByText(amount.toFixed(2))
  expect(payWhatWaits()).toEqual([-amount])
  await press('我已完成付款，查询结果')
  await expect.poll(currentPagePath).toContain('/pkg-order/detail/index')
})
