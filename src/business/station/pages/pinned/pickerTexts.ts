const toTabs = (labels: Record<string, string>) =>
  Object.entries(labels).map(([key, label]) => ({ key, label }))

const pinnedHomeCategoryTabs = toTabs({
  all: '全部',
  course: '课堂',
  mall: '商城',
  circle: '圈子',
  agent: '智能体',
  ebook: '古籍',
  article: '文章',
  video: '短视频',
  live: '直播',
})

const pinnedLiveStatusTabs = toTabs({ '': '全部', live: '正在直播', scheduled: '预约直播' })

/** What the picker of a board says and offers; `filterField` is the name under which the chosen tab is sent. */
export function describePicker(board: string, label: string) {
  const plain = {
    title: `选择${label}`,
    placeholder: `搜索${label}名称`,
    tip: (remaining: number) => `还可选 ${remaining} 个主推位（当前板块空位数）`,
    emptyTitle: '暂无可选内容',
    empty: '换个分类或关键词试试',
    tabs: toTabs({}),
    filterField: '',
  }
  if (board === 'home')
    return {
      ...plain,
      title: '首页主推位 · 选择内容',
      placeholder: '搜索全站内容',
      tip: (remaining: number) => `首页可锁定任意类别内容 · 还可选 ${remaining} 个主推位`,
      tabs: pinnedHomeCategoryTabs,
      filterField: 'filterBoard',
    }
  if (board === 'live')
    return {
      ...plain,
      placeholder: '搜索直播间',
      tip: () => '仅显示正在直播和预约直播；直播结束后主推位自动下架',
      emptyTitle: '暂无正在直播或预约直播',
      empty: '请稍后再来选择',
      tabs: pinnedLiveStatusTabs,
      filterField: 'status',
    }
  return plain
}
