import { merchantId } from '@server/base/accounts'
import { findStock } from '@server/orders/stock'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { readBatchLines } from './purchase'

test.each([
  ['2', '2', '破损', '宣纸 合格与拒收合计应为 0-3'],
  ['1.5', '', '', '宣纸 合格与拒收合计应为 0-3'],
  ['4', '-1', '', '宣纸 合格与拒收合计应为 0-3'],
  ['2', '1', ' ', '宣纸 请填写拒收原因'],
  ['', '0', '', '本批没有填写验收数量'],
])('a batch of %j accepted and %j rejected (%j) is refused', (accepted, rejected, reason, refusal) => {
  const line = { id: '1', productTitle: '宣纸', quantity: 10, receivedQuantity: 6, rejectedQuantity: 1 }
  expect(() => readBatchLines([{ line, accepted, rejected, reason }])).toThrow(refusal)
})

const openInventory = () => visit('/pkg-merchant/inventory/index')

test('a batch whose answer was lost is booked once, also when it is sent again after a reload', async () => {
  signIn(merchantId)
  await openInventory()
  await press('采购到货', 'tab')
  await press(/003分批验收/)
  await fill('净皮宣纸 · 四尺合格数量', '30')
  cutRoad('POST /merchant-backend/purchase-orders/3/receive', 'back')
  await press(/确认验收，合格30件/)
  await screen.findByText(/网络/)
  await openInventory()
  await press(/确认验收，合格30件/)
  await screen.findByText(/两次只记一笔/)
  expect(findStock('5004', '5004-3').sku?.stock).toBe(30)
})

test('what could be read is shown beside what could not', async () => {
  signIn(merchantId)
  for (const _try of [1, 2]) cutRoad('GET /merchant-backend/inventory/overview', 'there')
  await openInventory()
  await screen.findByRole('article', { name: /半熟 50 张.*已售罄/ })
  expect(screen.queryByText('今日待办')).toBeNull()
  await press(/重新加载全部经营数据/)
  await screen.findByText('今日待办')
})
