import { afterSales, approveAfterSale } from '@server/orders/afterSales/afterSales'
import { pastOrderId } from '@server/orders/pastOrders'
import { screen } from '@testing-library/dom'
import { beforeEach, expect, test, vi } from 'vitest'
import { orderApi } from '@/orders/orderApi'
import * as pickers from '@/platform/pickers'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const orderId = pastOrderId('5013')
const listAsked = () => afterSales.records.filter((sale) => sale.orderId === orderId)

beforeEach(() => signIn())

test('a request whose answer is lost is made once, and found at the next tap', async () => {
  await visit(`/shop/after-sale?orderId=${orderId}`)
  await press('提交申请')
  await screen.findByText('请选择退款原因', { selector: '.field-error' })
  await press('退款原因')
  await press('商品损坏', 'radio')
  await fill('问题描述', '罐子瘪了')

  cutRoad(`POST /shop/orders/${orderId}/after-sale`, 'back')
  await press('提交申请')
  await expect.poll(listAsked).toMatchObject([{ reason: '商品损坏；罐子瘪了' }])
  await press('提交申请')
  await screen.findByText('申请已提交')
  expect(listAsked()).toHaveLength(1)
})

test('a request does not leave without the picture that failed to upload', async () => {
  const file = new File(['?'], '茶罐.png', { type: 'image/png' })
  vi.spyOn(pickers, 'pickImages').mockResolvedValue([{ file, path: 'blob:tin' } as never])
  await visit(`/shop/after-sale?orderId=${orderId}`)
  await press('退款原因')
  await press('商品损坏', 'radio')
  cutRoad('POST /upload/image', 'there')
  cutRoad('POST /upload/image', 'there') // one that is cut begins again once
  await press('添加凭证')
  await screen.findByRole('button', { name: '重试' })
  await press('提交申请')
  await screen.findByText('有图片未上传成功，请重试或移除后提交')
  expect(listAsked()).toEqual([])
})

test('an order that cannot be read is not an order without goods to exchange', async () => {
  cutRoad(`GET /shop/orders/${orderId}`, 'there')
  cutRoad(`GET /shop/orders/${orderId}`, 'there') // a read is tried twice
  await visit(`/shop/exchange?orderId=${orderId}`)
  await press(/重试|重新加载/)
  await screen.findByText('换货商品')
})

test('who cancels just after the shop has answered is shown the answer', async () => {
  await orderApi.submitDispute(orderId, 'other', '少了一泡')
  const [sale] = listAsked()
  await visit(`/shop/after-sale/${sale.id}`)
  await press('取消售后')
  approveAfterSale(sale)
  await press('确认取消')
  await screen.findByRole('heading', { name: '审核通过' })
  expect(screen.queryByRole('button', { name: '取消售后' })).toBeNull()
})

test('an exchange is no refund to follow', async () => {
  await visit(`/orders/refund-progress?orderId=${pastOrderId('5002')}`)
  await screen.findByText('暂无该订单的退款记录')
})
