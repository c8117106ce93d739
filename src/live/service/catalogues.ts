export const liveCategories = [
  '易经国学',
  '风水堪舆',
  '命理八字',
  '紫微斗数',
  '面相手相',
  '六爻占卜',
  '奇门遁甲',
  '其他',
].map((name, index) => ({ id: String(index + 1), name }))

export const replayHotSearches = ['易经入门', '风水布局', '八字排盘', '梅花易数', '运势解析'] as const

export const liveEarningsRanges = [
  { key: '7d', label: '近7天' },
  { key: '30d', label: '近30天' },
  { key: '90d', label: '近90天' },
]

export const liveNotifyDefaults = { newViewer: true, reward: true, comment: false, order: true }

export const livePrivacyDefaults = {
  allowComment: true,
  allowGift: true,
  showViewCount: true,
  autoRecord: true,
}
