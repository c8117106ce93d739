import { type GuideCard, isAllowedGuideLink } from '@/content/search/searchGuide'

export const guideCardTypeLabels: Record<string, string> = {
  classic: '古籍',
  article: '文章',
  course: '课程',
  circle: '圈子',
}

/** Only somebody who is studying is offered more to read: not who greets, or needs help. */
export const isStudyQuestion = (question: string): boolean =>
  !/退款|投诉|举报|客服|失败|打不开|扣费|余额|你好|谢谢/.test(question) &&
  /古籍|原文|论语|诗词|经史|典故|这句|是什么意思|怎么理解|学习|入门|课程|阅读|书|篇/.test(question)

/** Courses and circles only for somebody who has asked for such. */
export function pickGuideCards(question: string, cards: GuideCard[] = []): GuideCard[] {
  const types = ['classic', 'article', ...(/课程|上课|圈子|社群/.test(question) ? ['course', 'circle'] : [])]
  return cards.filter(({ type, target }) => types.includes(type) && isAllowedGuideLink(target)).slice(0, 2)
}
