import type { LiveTeamRole } from '@/live/service/officeRecords'

/** The permissions only describe a role: nothing is checked against them here. */
export const liveTeamRoles: Record<LiveTeamRole, { label: string; tone: string; permissions: string[] }> = {
  host: {
    label: '主播',
    tone: 'brand',
    permissions: [
      '创建/编辑/删除直播',
      '管理所有成员',
      '获取推流码',
      '开启/关闭直播',
      '推送商品',
      '发放优惠券',
      '评论管理',
    ],
  },
  cohost: { label: '副播', tone: 'gold', permissions: ['推送商品', '发放优惠券', '发起抽奖', '弹幕管理'] },
  operator: { label: '场控/运营', tone: 'info', permissions: ['后台活动配置', '直播监控', '数据复盘'] },
  guest: { label: '嘉宾', tone: 'success', permissions: ['连麦互动'] },
}

export const roleTabs = [
  { key: 'host', label: '主播' },
  { key: 'cohost', label: '副播' },
  { key: 'operator', label: '运营' },
] as const

export const roleChoices = roleTabs.map(({ key }) => ({ key, label: liveTeamRoles[key].label }))
