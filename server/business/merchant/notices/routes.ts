import { merchantId } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { toBeijingTime } from '@server/base/beijingTime'
import { daysAgo, newestFirst } from '@server/base/records'
import { shopNotices } from '@server/business/merchant/office/notices'
import { needShop } from '@server/business/merchant/office/shops'
import { Hono } from 'hono'

shopNotices.sow(() => [
  {
    id: 'N2604',
    type: 'activity',
    title: '「案头清供」专场开始选品',
    content:
      '笔墨纸砚、香器茶具均可入选。编辑将从近 30 天评分 4.5 以上、库存充足的在售商品中挑选，无需报名。',
    createdAt: daysAgo(0.8),
  },
  {
    id: 'N2603',
    shopId: merchantId,
    type: 'warning',
    title: '有一条违规记录待确认',
    content: '「歙砚 · 眉纹抄手砚」的坑口描述缺少依据。如有异议，请在「违规处置」中提交申诉。',
    createdAt: daysAgo(2.3),
  },
  {
    id: 'N2602',
    type: 'important',
    title: '易碎品请加固包装',
    content:
      '近来砚台、茶盏、线香的运输破损增多。请内衬缓冲、外加硬盒；破损退货计入店铺信用的「退款退货」一项。',
    createdAt: daysAgo(9.2),
  },
  {
    id: 'N2601',
    type: 'system',
    category: '结算',
    title: '结算单按半月生成',
    content:
      '每月 1 日、16 日生成上一周期的结算单，第四天打款到商户进件时登记的收款账户。已结算订单如发生退款，从退款当期的结算单中扣除。',
    createdAt: daysAgo(24.5),
  },
])

export const routes = new Hono()

/** The app never says what has been read, so a notice counts as new for three days. */
routes.get('/merchant-backend/notices', (c) => {
  const { shop } = needShop(c)
  const notices = shopNotices.records
    .filter(({ shopId = shop.id }) => shopId === shop.id)
    .sort(newestFirst)
    .map(({ shopId, createdAt, ...notice }) => ({
      ...notice,
      time: toBeijingTime(createdAt),
      read: createdAt < daysAgo(3),
    }))
  return c.json(success(notices))
})
