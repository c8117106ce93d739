import { formatDate, formatMonthDay, readTime, toAmount, twoDigits } from '@/core/format'

export interface ExportCategory {
  id: string
  name: string
  description: string
  icon: string
}

export const exportCategories: ExportCategory[] = [
  { id: 'profile', name: '个人信息', description: '账号资料、会员状态、偏好与角色信息', icon: 'user' },
  { id: 'posts', name: '创作内容', description: '发布的圈子帖子与原创文章正文', icon: 'file-text' },
  {
    id: 'comments',
    name: '评论互动',
    description: '评论、点赞及课程、商品与直播评价',
    icon: 'message-square',
  },
  { id: 'favorites', name: '收藏内容', description: '收藏的内容、工具、古籍与电子书', icon: 'bookmark' },
  {
    id: 'orders',
    name: '订单数据',
    description: '平台订单、会员与电子书购买、发票记录',
    icon: 'shopping-bag',
  },
  {
    id: 'learning',
    name: '学习记录',
    description: '课程、古籍与电子书进度及阅读时长',
    icon: 'graduation-cap',
  },
  { id: 'notes', name: '笔记内容', description: '古籍与电子书的书签、批注和笔记', icon: 'book-open' },
  { id: 'follows', name: '关注与加入', description: '关注的用户及已加入的圈子', icon: 'users' },
]

/** It also holds the data, in a form that the server decides. */
export interface PersonalDataExport {
  exportedAt: string
  /** How many records each category has. */
  summary?: Record<string, number | string | null>
}

/** What the page says of an export that has been handed over. */
export function describeExport({ exportedAt, summary }: PersonalDataExport) {
  const { year, clock = '' } = readTime(exportedAt) ?? {}
  const seconds = twoDigits(new Date(exportedAt).getSeconds())
  const stamp = `${formatDate(exportedAt).replaceAll('-', '')}-${clock.replace(':', '')}${seconds}`
  const total = Object.values(summary ?? {}).reduce<number>((sum, count) => sum + toAmount(count), 0)
  return {
    fileName: `墨灯国学-个人数据-${stamp}.json`,
    line: `${year}年${formatMonthDay(exportedAt)} ${clock} · 共 ${total} 条记录`,
  }
}
