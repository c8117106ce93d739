import { Refusal, success } from '@server/base/answers'
import { toBeijingTime } from '@server/base/beijingTime'
import { readBody, readWhole, readWords } from '@server/base/readBody'
import { newestFirst } from '@server/base/records'
import { answerPage } from '@server/business/merchant/office/answerPage'
import { noteAudit } from '@server/business/merchant/office/audit'
import { needShop, type Seat, type Shop } from '@server/business/merchant/office/shops'
import { needOwnProduct } from '@server/business/merchant/products/shopProducts'
import { listAllProducts } from '@server/catalogue/products'
import { afterSales, orderOf } from '@server/orders/afterSales/afterSales'
import { findShopOf, orders } from '@server/orders/orders'
import { moveStock } from '@server/orders/stock'
import { Hono } from 'hono'
import { isOnItsWay, isOverdue } from '@/business/merchant/inventory/purchase'
import { type InventoryOverview, type StockItem, stockRowKey } from '@/business/merchant/inventory/stock'
import { listMovementsOf } from './pastMovements'
import { countAwaited, listPurchases } from './purchases'
import { bookOnce, listStockRows, nameGoods, needStockRow, thresholds } from './stockRows'

function describeOverview(shop: Shop): InventoryOverview {
  const rows = listStockRows(shop)
  const sum = (count: (row: StockItem) => number | boolean) =>
    rows.reduce((total, row) => total + Number(count(row)), 0)
  const lowStockCount = sum((row) => row.lowStock)
  const awaited = listPurchases(shop.id).filter(isOnItsWay)
  return {
    stockHealthRate: rows.length ? Math.round((1 - lowStockCount / rows.length) * 1000) / 10 : 100,
    physicalOnHandStock: sum((row) => row.physicalOnHandStock),
    availableStock: sum((row) => row.availableStock),
    unpaidReservedUnitCount: sum((row) => row.unpaidReservedUnitCount),
    unshippedUnitCount: sum((row) => row.unshippedUnitCount),
    unshippedOrderCount: orders.records.filter(
      (order) => order.status === 'PAID' && findShopOf(order) === shop.id,
    ).length,
    pendingReceiptUnitCount: awaited.reduce((total, purchase) => total + countAwaited(purchase), 0),
    pendingPurchaseCount: awaited.length,
    outOfStockCount: sum((row) => row.availableStock <= 0),
    lowStockCount,
    overduePurchaseCount: awaited.filter(isOverdue).length,
    pendingAfterSaleCount: afterSales.records.filter(
      (sale) => sale.status === 'PENDING' && findShopOf(orderOf(sale)) === shop.id,
    ).length,
    missingAlertCount: sum((row) => row.threshold === undefined),
  }
}

/** What buyers have ordered is theirs: neither a count nor a write-off may reach into it. */
function adjustStock(seat: Seat, body: Record<string, unknown>): void {
  const row = needStockRow(seat.shop, body)
  const isCount = body.mode === 'SET'
  const quantity = readWhole(body.quantity, isCount ? 0 : 1, 9_999_999)
  if (quantity === undefined || (!isCount && body.mode !== 'DECREASE')) throw new Refusal('调整数量不正确')
  const change = isCount ? quantity - row.physicalOnHandStock : -quantity
  const held = row.physicalOnHandStock - row.availableStock
  if (row.availableStock + change < 0)
    throw new Refusal(
      isCount
        ? `已有 ${held} 件被订单占用，盘点数不能更少`
        : `报损数量不能超过可售库存（${row.availableStock} 件）`,
    )
  const countType = change > 0 ? 'STOCKTAKE_GAIN' : 'STOCKTAKE_LOSS'
  // The ledger's balance is what can be sold, which is not what was counted while orders wait.
  const count = isCount ? `：实物 ${quantity} 件${held ? `，其中 ${held} 件已被订单占用` : ''}` : ''
  const reason = readWords(body.reason, '调整原因', 100) + count
  const cause = { type: isCount ? countType : 'ADJUST_OUT', reason }
  moveStock(needOwnProduct(seat.shop, row.productId), row.skuId ?? '', change, cause)
  noteAudit(seat, isCount ? '库存盘点' : '报损出库', `${row.title} ${row.skuLabel}`.trim())
}

export const routes = new Hono()

routes.get('/merchant-backend/inventory/overview', (c) => c.json(success(describeOverview(needShop(c).shop))))

routes.get('/merchant-backend/inventory/stocks', (c) => {
  const { keyword = '', lowStock } = c.req.query()
  const rows = listStockRows(needShop(c).shop).filter(
    (row) => `${row.title} ${row.skuLabel}`.includes(keyword.trim()) && (lowStock !== 'true' || row.lowStock),
  )
  return answerPage(c, rows, (row) => row)
})

routes.get('/merchant-backend/inventory/movements', (c) => {
  const { shop } = needShop(c)
  const productId = c.req.query('productId')
  // Also of deleted products: nothing leaves the ledger.
  const goods = listAllProducts().filter(
    ({ id, merchantId }) => merchantId === shop.id && (!productId || id === productId),
  )
  return answerPage(c, goods.flatMap(listMovementsOf).sort(newestFirst), (movement) => ({
    ...movement,
    createdAt: toBeijingTime(movement.createdAt),
    metadata: nameGoods(movement),
  }))
})

routes.post('/merchant-backend/inventory/adjustments', async (c) => {
  const seat = needShop(c)
  const body = await readBody(c)
  bookOnce(seat.shop, body, () => adjustStock(seat, body))
  return c.json(success())
})

routes.put('/merchant-backend/inventory/alerts', async (c) => {
  const { shop } = needShop(c)
  const body = await readBody(c)
  const threshold = readWhole(body.lowStockThreshold, 0, 9_999_999)
  if (threshold === undefined) throw new Refusal('请输入非负整数')
  thresholds.records.set(stockRowKey(needStockRow(shop, body)), threshold)
  return c.json(success())
})
