import type { ArticleWriteBody, Scope } from '@/circles/posts/article'
import { buildArticleHtml } from '@/ui/richText/articleText'

export interface ArticlePublishForm {
  title: string
  content: string
  cover: string
  isPushHome: boolean
  scope: Scope
}

export type PaymentType = 'free' | 'paid' | 'member_free'

export interface CoursePublishForm {
  title: string
  description: string
  cover: string
  paymentType: PaymentType
  price: number
  detailImages: string[]
  scope: Scope
}

/** Both forms, as they are stored on the device. */
export interface PublishDraft {
  /** Null while the kinds are offered. */
  selectedType: 'article' | 'course' | null
  a: ArticlePublishForm
  c: CoursePublishForm
}

export type FormErrors<Form> = Partial<Record<keyof Form, string>>

export const readFormType = (type: unknown) => (type === 'article' || type === 'course' ? type : null)

export const readPublishDraft = ({ selectedType, a, c }: Partial<PublishDraft>): PublishDraft => ({
  selectedType: readFormType(selectedType),
  a: { title: '', content: '', cover: '', isPushHome: false, scope: 'CIRCLE_ONLY', ...a },
  c: {
    title: '',
    description: '',
    cover: '',
    paymentType: 'paid',
    price: 99,
    detailImages: [],
    scope: 'CIRCLE_ONLY',
    ...c,
  },
})

export const hasContent = ({ a, c }: PublishDraft): boolean =>
  [a.title, a.content, c.title, c.description].some((text) => text.trim())

export const checkArticle = ({
  title,
  content,
  cover,
}: ArticlePublishForm): FormErrors<ArticlePublishForm> => ({
  ...(!title.trim() && { title: '请输入文章标题' }),
  ...(!content.trim() && { content: '请输入文章内容' }),
  ...(!cover && { cover: '请上传文章封面（建议 16:9 横图）' }),
})

export const checkCourse = ({
  title,
  description,
  paymentType,
  price,
}: CoursePublishForm): FormErrors<CoursePublishForm> => ({
  ...(!title.trim() && { title: '请输入课程名称' }),
  ...(!description.trim() && { description: '请输入课程简介' }),
  ...(paymentType !== 'free' && !(price > 0) && { price: '请设置价格' }),
})

export const toArticleBody = ({
  title,
  content,
  cover,
  isPushHome,
  scope,
}: ArticlePublishForm): ArticleWriteBody => ({
  title: title.trim(),
  // Sent as it is, such a text would be read as markup and lose characters.
  content: /<|&lt;/.test(content) ? buildArticleHtml(content, []) : content,
  cover,
  excerpt: content.trim().slice(0, 80),
  tags: [],
  isPushHome,
  visibility: scope,
})

export const toCourseBody = (circleId: string, form: CoursePublishForm) => ({
  circleId,
  title: form.title.trim(),
  cover: form.cover || undefined,
  intro: form.description,
  type: 'TEXT' as const,
  price: form.paymentType === 'free' ? 0 : form.price,
  detailImages: form.detailImages.length ? form.detailImages : undefined,
  visibility: form.scope,
})
