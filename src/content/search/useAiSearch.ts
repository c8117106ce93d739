import { shallowRef } from 'vue'
import { useTicket } from '@/core/page/useTicket'
import { analytics } from '@/core/shell/analytics'
import { fetchSearchGuide, type GuideCard, searchWithAi } from './searchGuide'

interface AiSearchResult {
  answer: string
  cards: GuideCard[]
  needsSignIn?: boolean
}

/** Without the AI there are still cards. Never rejects. */
async function findAnswer(question: string): Promise<AiSearchResult> {
  try {
    const { answer, cards = [] } = await searchWithAi(question)
    analytics.custom('ai_search_completed', { hasAnswer: Boolean(answer), cardCount: cards.length })
    return { answer: answer || '未获取到回答，请换个问法试试', cards }
  } catch (error) {
    const found = await fetchSearchGuide(question).catch(() => undefined)
    const cards = found?.cards ?? []
    if (found) analytics.custom('ai_search_fallback', { cardCount: cards.length })
    else analytics.custom('ai_search_failed')
    if (/未登录|请先登录|登录已过期/.test((error as Error).message))
      return { answer: '登录后可以获得 AI 解答，先看看相关内容。', cards, needsSignIn: true }
    return {
      answer: cards.length ? '回答暂时不可用，先看看找到的相关内容。' : '暂时没连上云竹，请稍后再试。',
      cards,
    }
  }
}

/** One question at a time; `reset` also drops an answer that is on its way. */
export function useAiSearch() {
  const result = shallowRef<AiSearchResult>()
  const running = shallowRef<() => boolean>()
  const takeTicket = useTicket()

  async function search(question: string): Promise<void> {
    if (!question || running.value) return
    const isValid = takeTicket()
    running.value = isValid
    result.value = undefined
    const found = await findAnswer(question)
    if (running.value !== isValid) return
    running.value = undefined
    if (isValid() || found.needsSignIn) result.value = found // a session that ends here changes the account too
  }

  function reset(): void {
    running.value = undefined
    result.value = undefined
  }

  return { result, isSearching: () => Boolean(running.value), search, reset }
}
