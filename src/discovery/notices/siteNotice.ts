import { formatDate, formatMonthDay, readTime } from '@/core/format'
import { type DocumentBlock, makeListBlock, makeParagraphBlock } from '@/ui/documentBlocks'

/** What the platform announces to everybody. */
export interface SiteNotice {
  id: string
  title: string
  /** With "#" for headings, list marks, and "**" or "__" for emphasis. */
  content?: string
  /** "INFO", "WARNING" or "FORCE", in any case. */
  type?: string
  createdAt: string
}

export const noticeLevels: Record<string, { label: string; icon: string; tone?: string }> = {
  INFO: { label: '通知', icon: 'megaphone', tone: 'info' },
  WARNING: { label: '提醒', icon: 'alert-circle', tone: 'warning' },
  FORCE: { label: '重要', icon: 'shield', tone: 'brand' },
}

export const typeOf = ({ type }: SiteNotice) => type?.toUpperCase() || 'INFO'

export const levelOf = (notice: SiteNotice) =>
  noticeLevels[typeOf(notice)] ?? { label: '公告', icon: 'megaphone' }

export const summarize = (content?: string | null): string =>
  (content ?? '')
    .replace(/```.*?```/gs, ' ')
    .replace(/[[\]#>*_()`]/g, ' ')
    .replace(/^\s*[-+]\s+/gm, '')
    .replace(/\s+/g, ' ')
    .trim()

export function readBlocks(content?: string | null): DocumentBlock[] {
  const blocks: DocumentBlock[] = []
  for (const line of (content ?? '').split('\n').map((one) => one.trim())) {
    if (!line || line === '```') continue
    const heading = /^#{1,6}\s+(.+)/.exec(line)?.[1]
    const item = /^(?:[-*+]\s+|\d+(?:、|\.(?!\d))\s*)(.+)/.exec(line)?.[1]
    const last = blocks.at(-1)
    if (heading) blocks.push({ type: 'subheading', text: heading })
    else if (item && last?.type === 'ul') last.items.push(item)
    else blocks.push(item ? makeListBlock(item) : makeParagraphBlock(line.replace(/\*\*|__/g, '')))
  }
  return blocks.length ? blocks : [makeParagraphBlock('公告暂无正文内容')]
}

/** 1分钟前 at the least, up to 6天前; what is older or still to come shows its date. */
export function formatNoticeAge(time: string): string {
  const minutes = (Date.now() - Date.parse(time)) / 60_000
  if (!(minutes >= 0 && minutes < 7 * 24 * 60)) return formatDate(time)
  if (minutes < 60) return `${Math.max(1, Math.floor(minutes))}分钟前`
  return minutes < 24 * 60 ? `${Math.floor(minutes / 60)}小时前` : `${Math.floor(minutes / 24 / 60)}天前`
}

/** 2025年3月5日, or 2025年3月5日 09:05 */
export function formatLongDate(time: string, { withTime = false } = {}): string {
  const parts = readTime(time)
  return parts ? `${parts.year}年${formatMonthDay(time)}${withTime ? ` ${parts.clock}` : ''}` : ''
}
