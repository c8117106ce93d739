import { type Sent, type SentPerson, toId } from '@/core/server/sent'

export type SentAnnouncement = Sent<{
  id: string
  content: string
  isTop: boolean
  createdAt: string
  user: SentPerson
}>

export interface AnnouncementView {
  id: string
  /** As it was written. Its first line is the title, the rest the body. */
  content: string
  title: string
  body: string
  isPinned: boolean
  publishedAt: string
  author: { id: string; name: string; avatar: string }
}

export interface AnnouncementBlock {
  kind: 'space' | 'bold' | 'ordered' | 'bullet' | 'divider' | 'text'
  text: string
}

export function splitTitle(content: string): { title: string; body: string } {
  const lines = content.split('\n')
  const first = lines.findIndex((line) => line.trim())
  if (first < 0) return { title: '圈子公告', body: content }
  const words = lines[first]
    .trim()
    .replaceAll('**', '')
    .replace(/^#+\s*/, '')
    .replace(/[:：]$/, '')
  return {
    title: [...words].slice(0, 40).join(''),
    body:
      lines
        .slice(first + 1)
        .join('\n')
        .trim() || content,
  }
}

export function toAnnouncementBlock(line: string): AnnouncementBlock {
  const text = line.trim()
  if (!text) return { kind: 'space', text }
  if (text.startsWith('**') && text.endsWith('**')) return { kind: 'bold', text: text.replaceAll('**', '') }
  if (/^\d+\./.test(text)) return { kind: 'ordered', text }
  if (text.startsWith('• ')) return { kind: 'bullet', text: text.slice(2) }
  return text === '---' ? { kind: 'divider', text: '' } : { kind: 'text', text }
}

/** One without words is none. */
export function toAnnouncement(raw: SentAnnouncement | null): AnnouncementView | undefined {
  if (!raw?.content) return undefined
  const { id, content, isTop, createdAt, user } = raw
  return {
    id: toId(id),
    content,
    ...splitTitle(content),
    isPinned: isTop === true,
    publishedAt: createdAt ?? '',
    author: { id: toId(user?.id), name: user?.nickname ?? '圈子管理员', avatar: user?.avatar ?? '' },
  }
}
