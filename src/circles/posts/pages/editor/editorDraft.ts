import {
  type ArticleLayout,
  type ArticleWriteBody,
  type LibraryProduct,
  readLayout,
  readScope,
  type Scope,
} from '@/circles/posts/article'
import type { PostAttachment } from '@/circles/posts/post'
import { buildArticleHtml, buildAutoExcerpt, parseArticleHtml } from '@/ui/richText/articleText'

/** All that the editor holds of a post or an article. It is stored on the device as it is. */
export interface EditorLocalDraft {
  type: 'post' | 'article'
  title: string
  /** Of an article, with "[图1]" where the first of `articleImages` stands. */
  content: string
  cover: string
  excerpt: string
  articleLayout: ArticleLayout
  visibility: Scope
  /** Of a post. */
  images: string[]
  articleImages: string[]
  attachments: PostAttachment[]
  selectedCircle: string | null
  selectedTopics: string[]
  linkedProducts: LibraryProduct[]
  /** The server draft that this was last saved as, when the page's address does not name it. */
  savedAs: { id: string; updatedAt?: string } | null
}

export const mostTags = 3
export const mostProducts = 3

const listOf = <T>(list?: T[]) => (Array.isArray(list) ? list : [])

export const readEditorDraft = (given: Partial<EditorLocalDraft>): EditorLocalDraft => ({
  type: given.type === 'article' ? 'article' : 'post',
  title: given.title ?? '',
  content: given.content ?? '',
  cover: given.cover ?? '',
  excerpt: given.excerpt ?? '',
  articleLayout: readLayout(given.articleLayout),
  visibility: readScope(given.visibility),
  images: listOf(given.images),
  articleImages: listOf(given.articleImages),
  attachments: listOf(given.attachments),
  selectedCircle: given.selectedCircle || null,
  selectedTopics: listOf(given.selectedTopics).slice(0, mostTags),
  linkedProducts: listOf(given.linkedProducts).slice(0, mostProducts),
  savedAs: given.savedAs ?? null,
})

/** What the server has of an article, or has been sent of one, as the editor shows it. */
export function toEditorDraft({
  content,
  circleId,
  layout,
  tags,
  ...article
}: ArticleWriteBody & { circleId: string }): EditorLocalDraft {
  const { text, images } = parseArticleHtml(content)
  const written = { content: text, articleImages: images, articleLayout: layout, selectedTopics: tags }
  return readEditorDraft({ ...article, ...written, type: 'article', selectedCircle: circleId })
}

export const hasContent = (draft: EditorLocalDraft): boolean =>
  [draft.content, draft.title, draft.excerpt, draft.cover].some((text) => text.trim()) ||
  [draft.images, draft.articleImages, draft.attachments].some(({ length }) => length)

export const toWriteBody = (draft: EditorLocalDraft): ArticleWriteBody => ({
  title: draft.title.trim() || '无标题',
  content: buildArticleHtml(draft.content, draft.articleImages),
  cover: draft.cover || undefined,
  excerpt: draft.excerpt.trim() || buildAutoExcerpt(draft.content),
  layout: draft.articleLayout,
  visibility: draft.visibility,
  tags: draft.selectedTopics,
})
