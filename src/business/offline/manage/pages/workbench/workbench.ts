import { offlineManageApi } from '@/business/offline/offlineManageApi'
import type { OfflinePrice } from '@/business/offline/offlineRecords'
import { formatDate, toLeadingAmount } from '@/core/format'
import { path } from '@/core/server/path'
import { settleAll } from '@/core/server/settleAll'

/** Null for somebody who runs no station. A list of to-dos that fails does not take the desk with it. */
export async function fetchWorkbench() {
  const station = await offlineManageApi.getMyStation()
  if (!station) return null
  const [dashboard, { answers, failed }] = await Promise.all([
    offlineManageApi.getDashboard(station.id),
    settleAll({
      alerts: offlineManageApi.getStockAlerts(),
      bookings: offlineManageApi.getPendingBookings(),
      courses: offlineManageApi.getUpcomingCourses(),
    }),
  ])
  const today = (answers.courses ?? []).filter(
    ({ startTime }) => formatDate(startTime) === formatDate(Date.now()),
  )
  const link = (page: string) => path`/offline/manage/${page}?stationId=${station.id}`
  const todos = [
    {
      sign: '核',
      title: `今日 ${today.length} 场课待核销`,
      note: today[0]?.title,
      waiting: today.length,
      action: '去核销 ›',
      href: link('checkin'),
    },
    {
      sign: '约',
      title: '讲师预约待确认',
      waiting: answers.bookings?.length,
      action: '去确认 ›',
      href: link('teachers'),
    },
    {
      sign: '货',
      title: '商品库存预警',
      waiting: answers.alerts?.length,
      action: '去处理 ›',
      href: link('products'),
    },
  ].filter(({ waiting }) => waiting)
  const entries = [
    { label: '扫码核销', icon: 'qr-code', href: link('checkin') },
    { label: '课程排期', icon: 'calendar', href: link('courses') },
    { label: '招生名单', icon: 'user-check', href: link('checkin') },
    { label: '师资管理', icon: 'graduation-cap', href: link('teachers') },
    { label: '驿站商品', icon: 'package', href: link('products') },
    {
      label: '线上收款',
      icon: 'credit-card',
      href: path`/pkg-offline/manage-settlement/index?stationId=${station.id}`,
    },
    { label: '品牌资料', icon: 'store', href: '/pkg-offline/manage-brand/index' },
  ]
  return { station, dashboard, today, todos, entries, lacksTodos: failed.length > 0 }
}

/** 9999.4 is 9999, 25680 is 2.6w. */
export function formatMonthRevenue(value?: OfflinePrice): string {
  const yuan = toLeadingAmount(value)
  return yuan >= 10_000 ? `${(yuan / 10_000).toFixed(1)}w` : String(Math.round(yuan))
}
