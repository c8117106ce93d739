import { type Sent, toId } from '@/core/server/sent'

/** An entry of a circle's knowledge base, or a candidate for it. */
export interface KnowledgeItem {
  id: string
  title: string
  summary: string
  content: string
  sourceLabel: string
  createdAt: string
  qualityScore?: number
  similarityScore?: number
}

export type SentKnowledge = Sent<{
  id: string
  content: string
  sourceType: string
  addedAt: string
  createdAt: string
  qualityScore: number
  similarityScore: number
}>

export const longestKnowledge = 2000

export const knowledgeSourceLabels: Partial<Record<string, string>> = {
  article: '文章',
  post: '帖子',
  course: '课程',
  file: '文件',
  manual: '手动添加',
  free_text: '文本',
  expert_qa: '达人回答',
}

const shorten = (text: string, longest: number) =>
  text.length > longest ? `${text.slice(0, longest)}…` : text

export const makeKnowledgeTitle = (content: string) =>
  shorten(content.split('\n')[0].trim(), 24) || '知识条目'

const toScore = (score: unknown) => (typeof score === 'number' ? score : undefined)

export function toKnowledgeItem(raw: SentKnowledge): KnowledgeItem {
  const content = raw.content ?? ''
  return {
    id: toId(raw.id),
    title: makeKnowledgeTitle(content),
    summary: shorten(content, 80),
    content,
    sourceLabel: knowledgeSourceLabels[raw.sourceType ?? ''] ?? '其他',
    createdAt: raw.addedAt ?? raw.createdAt ?? '',
    qualityScore: toScore(raw.qualityScore),
    similarityScore: toScore(raw.similarityScore),
  }
}

/** A text of the item without the line that its title already shows, unless that is all there is. */
export const belowTitle = ({ title }: KnowledgeItem, text: string): string =>
  (text.startsWith(`${title}\n`) && text.slice(title.length).trim()) || text
