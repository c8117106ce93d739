// biome-ignore format: one tab to a line
export const workspaceTabs = [
  { key: 'home', label: '工作台', icon: 'layout-grid', title: '从业者工作台', subtitle: '每日执业 · 一站起点' },
  { key: 'paipan', label: '排盘', icon: 'compass', title: '排盘中心', subtitle: '起盘 · 断局 · 直通报告' },
  { key: 'reports', label: '报告', icon: 'scroll-text', title: '报告工坊', subtitle: 'AI 初稿 · 亲手定稿 · 品质交付' },
  { key: 'clients', label: '客户', icon: 'users', title: '客户管理', subtitle: '档案 · 喜忌 · 回访' },
  { key: 'me', label: '我的', icon: 'settings', title: '我的', subtitle: '会员 · 案例 · 设置' },
] as const

export type WorkspaceTab = (typeof workspaceTabs)[number]['key']
