import type { ProfileOrderCounts } from '@/account/profile/profile'
import { roleDashboardPath, type UserRole } from '@/account/profile/roles'
import { isModuleVisible } from '@/core/config/presentation'
import { navigate } from '@/core/navigation/navigation'
import { hasPurchaseIdentity } from '@/core/purchaseIdentity/identities'
import { path } from '@/core/server/path'
import { getAccessToken } from '@/core/session/session'
import { goToLogin } from '@/core/session/signIn'
import { isIosPlatform } from '@/platform/system'

/** By the hour of the device's clock. */
export function greet(hour: number): string {
  if (hour < 6) return '夜深了'
  if (hour < 12) return '早上好'
  if (hour < 14) return '中午好'
  return hour < 18 ? '下午好' : '晚上好'
}

export interface MenuEntry {
  icon: string
  label: string
  link: string
  /** Shown only while this module is. */
  module?: string
}

export const profileMenuEntries: MenuEntry[] = [
  { icon: 'compass', label: '我的排盘记录', link: '/paipan/history' },
  { icon: 'book-open', label: '我的课程', link: '/courses/my-learning' },
  { icon: 'users', label: '我的圈子', link: '/pkg-circle/circles/me' },
  { icon: 'book-open', label: '我的书架', link: '/pkg-classics/bookshelf/index' },
  { icon: 'bookmark', label: '收藏', link: '/favorites' },
  { icon: 'history', label: '足迹', link: '/history' },
  { icon: 'heart', label: '我的点赞', link: '/likes' },
  { icon: 'sticky-note', label: '我的笔记', link: '/mine/notes' },
  { icon: 'message-circle', label: '我的评价', link: '/mine/my-comments' },
  { icon: 'video', label: '创作中心', link: '/videos/creator', module: 'video' },
  { icon: 'radio', label: '我的直播', link: '/pkg-live/manage/index', module: 'live' },
  { icon: 'award', label: '讲师工作台', link: '/pkg-creator/teacher-dashboard/index' },
  { icon: 'shield-check', label: '我的资质', link: '/pkg-creator/my-qualifications/index' },
  { icon: 'map-pin', label: '收货地址', link: '/shop/addresses' },
  { icon: 'user-plus', label: '邀请好友', link: '/invite' },
  { icon: 'download', label: '推广与下载', link: '/pkg-common/app-download/index' },
]

export const profileOrderEntries: (MenuEntry & { key: keyof ProfileOrderCounts })[] = [
  { key: 'pending', icon: 'wallet', label: '待付款', link: '/pkg-order/list/index?tab=pending_pay' },
  { key: 'shipped', icon: 'package', label: '待发货', link: '/pkg-order/list/index?tab=pending_ship' },
  { key: 'received', icon: 'truck', label: '待收货', link: '/pkg-order/list/index?tab=pending_receive' },
  { key: 'refund', icon: 'refresh-cw', label: '售后', link: '/shop/my-after-sales' },
]

export const serviceEntries = [
  { icon: 'message-circle', label: 'AI会话', spoken: '查看AI会话记录', link: '/agents/history' },
  { icon: 'headphones', label: '联系客服', spoken: '联系智能客服', link: '/agent/customer-service' },
  { icon: 'shield-check', label: '我的举报', spoken: '查看我的举报记录', link: '/report/result' },
  { icon: 'help-circle', label: '帮助中心', spoken: '打开帮助中心', link: '/help' },
]

const profileRoleEntries = [
  { type: 'teacher', seal: '讲', name: '讲师', benefit: '把你的学问变成课程，触达百万学友' },
  { type: 'merchant', seal: '商', name: '商家', benefit: '开店卖国学好物，平台代运营' },
  {
    type: 'station_owner',
    seal: '站',
    name: '分站站长',
    benefit: '承包一城，独享分站收益',
    module: 'station',
  },
  { type: 'operator', seal: '运', name: '运营商', benefit: '区域推广合伙，两级分润', module: 'operator' },
  {
    type: 'offline_station',
    seal: '驿',
    name: '线下驿站',
    benefit: '门店挂牌，线上线下互导',
    module: 'offline',
  },
  { type: 'institute', seal: '研', name: '研究院', benefit: '学术共建，内容首发权益', module: 'institute' },
]

/** A role that somebody holds stays in reach when its module is hidden. */
export const listRoleRows = (roles: UserRole[]) =>
  profileRoleEntries.flatMap(({ type, module, ...row }) => {
    const held = roles.findLast((role) => role.type === type)
    if (held) return { ...row, isJoined: true, link: roleDashboardPath(type, held.id) }
    return isModuleVisible(module)
      ? { ...row, isJoined: false, link: path`/pkg-mine/role-apply/index?role=${type}` }
      : []
  })

const openToVisitors = ['/vip', '/paipan', '/pkg-common/app-download/index']
const openOnIphones = ['/wallet/recharge']
/** Where somebody without an account finds what they have bought and noted. */
const openToBuyers: Partial<Record<string, string>> = {
  '/courses/my-learning': '/courses/my-learning',
  '/pkg-classics/bookshelf/index': '/pkg-classics/bookshelf/index',
  '/mine/notes': '/pkg-classics/notes/index',
}

/** A visitor signs in before opening anything personal. */
export function openProfileLink(link: string): void {
  const isOpen =
    getAccessToken() || openToVisitors.includes(link) || (isIosPlatform() && openOnIphones.includes(link))
  const target = isOpen ? link : hasPurchaseIdentity() && openToBuyers[link]
  if (target) navigate(target)
  else goToLogin()
}
