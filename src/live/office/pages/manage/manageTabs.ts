export const liveManageTabs = [
  { key: 'all', label: '全部' },
  { key: 'preview', label: '待开播' },
  { key: 'live', label: '直播中' },
  { key: 'ended', label: '已结束' },
] as const

export type ManageTab = (typeof liveManageTabs)[number]['key']

export const emptyTexts: Record<ManageTab, { title: string; desc: string; action?: string }> = {
  all: {
    title: '你的第一场直播，就差一个开始',
    desc: '开播即推送给你的圈子成员，讲课、聊天、带货都可以',
    action: '立即创建直播',
  },
  preview: { title: '还没有预约中的直播', desc: '提前预约能让粉丝蹲守你的开播' },
  live: { title: '当前没有进行中的直播', desc: '去创建一场，与你的圈子实时互动' },
  ended: { title: '还没有已结束的直播', desc: '播过的每一场，都会在这里留下足迹' },
}
