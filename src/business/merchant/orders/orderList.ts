export const orderListTabs = [
  { key: 'all', label: '全部' },
  { key: 'PENDING', label: '待付款' },
  { key: 'PAID', label: '待发货' },
  { key: 'SHIPPED', label: '待收货' },
  { key: 'COMPLETED', label: '已完成' },
  { key: 'REFUNDED', label: '已退款' },
]

/** What the page that has opened the list has narrowed it to. */
export type Narrowing = Partial<
  Record<'startDate' | 'endDate' | 'scope' | 'customerId' | 'customerName', string>
>

export function nameOrderList({ scope, startDate, customerId, customerName }: Narrowing): string {
  if (scope === 'today') return '今日订单'
  if (scope === '7d') return '近 7 日订单'
  if (scope === 'day' && startDate) return `${startDate.slice(5, 10).replace('-', '月')}日订单`
  return customerId ? `${customerName || '该客户'}的订单` : '订单管理'
}
