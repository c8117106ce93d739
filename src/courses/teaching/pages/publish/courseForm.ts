import { readCount, readMoney, roundPrice } from '@/core/format'
import type { NewCourse } from '@/courses/catalogue/courseApi'

// Drafts on devices name a type and a category by their places: a new one goes to the end.
export const courseTypes = [
  { code: 'VIDEO', label: '视频课程' },
  { code: 'AUDIO', label: '音频课程' },
  { code: 'TEXT', label: '图文课程' },
  { code: 'EBOOK', label: '电子书' },
  { code: 'COMBO', label: '组合课程' },
]
export const courseCategories = [
  '',
  '国学经典',
  '诗词歌赋',
  '易经命理',
  '书法国画',
  '茶道香道',
  '中医养生',
  '传统礼仪',
  '历史哲学',
]

const formFields = ['title', 'cover', 'price', 'validityDays', 'intro', 'categoryLevel1'] as const

/** A course as it is typed. */
export interface CourseInput {
  form: Record<(typeof formFields)[number], string>
  typeIndex: number
  scope: 'circle' | 'platform'
}

export type PublishCourseDraft = CourseInput & { categoryIndex: number }

/** Of a draft it takes what can be used; without one the form is blank. */
export function toCourseInput(draft?: unknown): CourseInput {
  const { form, typeIndex, scope } = Object(draft)
  const texts = formFields.map((field) => [field, typeof form?.[field] === 'string' ? form[field] : ''])
  return {
    form: Object.fromEntries(texts),
    typeIndex: typeof typeIndex === 'number' && courseTypes[typeIndex] ? typeIndex : 0,
    scope: scope === 'circle' ? scope : 'platform',
  }
}

export const isWorthKeeping = ({ form }: CourseInput) => Boolean(form.title.trim() || form.intro.trim())

export function findFlaw({ form }: CourseInput): string | undefined {
  const price = readMoney(form.price || '0')
  if (roundPrice(price) !== price || form.price.endsWith('.')) return '售价最多保留两位小数'
  if (readCount(form.validityDays || '0') === undefined) return '有效期须为非负整数'
}

export const toNewCourse = ({ form, typeIndex, scope }: CourseInput): NewCourse => ({
  title: form.title.trim(),
  type: courseTypes[typeIndex].code,
  price: readMoney(form.price) ?? 0,
  intro: form.intro.trim() || undefined,
  cover: form.cover || undefined,
  categoryLevel1: form.categoryLevel1 || undefined,
  validityDays: readCount(form.validityDays) ?? 0,
  visibility: scope === 'circle' ? 'CIRCLE_ONLY' : 'PLATFORM',
})
