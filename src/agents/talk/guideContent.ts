import type { AnswerRecommendation } from '@/content/chat/recommendation'
import { fetchSearchGuide, isAllowedGuideLink } from '@/content/search/searchGuide'

const seeksContent = /找|推荐|哪里|入门|学习|课程|原文|古籍|阅读|圈子|社群|学伴|怎么学|如何学/
const hasTrouble = /退款|退费|投诉|举报|故障|崩溃|打不开|无法使用/

const isSold = ({ type }: { type: string }) => type === 'course' || type === 'circle'

/** Up to two published things for somebody who looks for something to study. Never rejects. */
export async function findGuideContent(question: string): Promise<AnswerRecommendation | undefined> {
  if (!seeksContent.test(question) || hasTrouble.test(question)) return undefined
  const found = await fetchSearchGuide(question).catch(() => undefined)
  const cards = (found?.cards ?? [])
    .filter((card) => isAllowedGuideLink(card.target) && !/^\/pkg-(video|mall)/.test(card.target))
    .filter((card) => !isSold(card) || typeof card.price === 'number')
    .slice(0, 2)
  if (!cards.length) return undefined
  return {
    presentation: 'inline',
    title: '接着可以看',
    lead: '从平台已发布的内容里找到这些入口。',
    commercialDisclosure: cards.some(isSold) ? '含课程或圈子，价格与权益以详情页为准' : undefined,
    items: cards.map(({ type, id, title, cover, subtitle, target, price }) => ({
      type: type === 'content' ? 'article' : type,
      data: { id, title, cover, intro: subtitle, href: target, price, reason: '与你刚才的学习方向相关' },
    })),
  }
}
