import type { CreatorAnalytics, CreatorMetric, CreatorWork } from '@/video/creatorApi'

export const metricLabels: Record<CreatorMetric, string> = {
  views: '播放',
  likes: '点赞',
  followers: '粉丝',
  earnings: '收益',
}

/** Followers and earnings only where the server tells them day by day: nothing else is drawn under their names. */
export const listMetrics = ({ viewTrend }: CreatorAnalytics) =>
  (Object.keys(metricLabels) as CreatorMetric[]).filter(
    (metric) => metric === 'views' || metric === 'likes' || viewTrend.some((day) => metric in day),
  )

/** The heights of the last days' bars in percent, today last. What is more than nothing can be seen. */
export function toTrendBars({ viewTrend }: CreatorAnalytics, metric: CreatorMetric, days: number): number[] {
  const values = Array.from(
    { length: days },
    (_, day) => viewTrend[viewTrend.length - days + day]?.[metric] ?? 0,
  )
  const top = Math.max(1, ...values)
  return values.map((value) => (value > 0 ? Math.max(6, Math.round((value / top) * 100)) : 0))
}

/** The ten best. What is not told for single works is ranked by plays, and `by` says so. */
export function rankWorks({ videoMetrics }: CreatorAnalytics, works: CreatorWork[], metric: CreatorMetric) {
  const rows = videoMetrics.length
    ? videoMetrics.map((row) => ({ ...works.find(({ id }) => id === row.id), ...row }))
    : works
  const by = rows.some((row) => metric in row) ? metric : 'views'
  return { by, rows: [...rows].sort((one, other) => (other[by] ?? 0) - (one[by] ?? 0)).slice(0, 10) }
}
