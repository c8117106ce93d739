export const isHexColor = (color: string) => /^#[\da-f]{6}$/i.test(color)

export const colorHint = '请输入合法的 16 进制颜色，如 #C41E3A'

/** Only the primary colour is stored. */
export const stationThemePresets = [
  { id: 'vexo', name: '故宫红', primary: '#C41E3A', secondary: '#C9A96E' },
  { id: 'jade', name: '玉石青', primary: '#2E8B57', secondary: '#98D8C8' },
  { id: 'royal', name: '皇家蓝', primary: '#1E3A8A', secondary: '#60A5FA' },
  { id: 'zen', name: '禅意灰', primary: '#4A5568', secondary: '#A0AEC0' },
  { id: 'sunset', name: '晚霞紫', primary: '#7C3AED', secondary: '#C4B5FD' },
  { id: 'ocean', name: '海天蓝', primary: '#0EA5E9', secondary: '#7DD3FC' },
  { id: 'forest', name: '竹林绿', primary: '#059669', secondary: '#6EE7B7' },
  { id: 'earth', name: '大地褐', primary: '#92400E', secondary: '#FCD34D' },
]

export const stationTemplateModuleLabels: Partial<Record<string, string>> = {
  article: '文章',
  course: '课程',
  circle: '圈子',
  product: '商城',
  video: '视频',
  live: '直播',
  paipan: '排盘',
  marketing: '活动',
}
