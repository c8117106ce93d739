import { ref, shallowRef, watch } from 'vue'
import type { CircleAiSearchAnswer } from '@/circles/browse/circle'
import { circleApi } from '@/circles/browse/circleApi'
import { useCountedList } from '@/circles/browse/useCountedList'
import { useTicket } from '@/core/page/useTicket'
import { onPageShow } from '@/platform/pageStack/hooks'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

const historyKey = 'circle_search_history'
const longestHistory = 10

function readHistory(): string[] {
  const kept = readStorage(historyKey)
  return Array.isArray(kept) ? kept.filter((entry) => typeof entry === 'string').slice(0, longestHistory) : []
}

/** The list and the AI are asked at the same time; neither waits for the other. */
export function useCircleSearch() {
  const text = ref('')
  /** Of the results that are shown; empty before a search. */
  const keyword = ref('')
  const history = ref(readHistory())
  const aiAnswer = shallowRef<CircleAiSearchAnswer>()
  const takeTicket = useTicket()
  const results = useCountedList((page) =>
    circleApi.fetchCircles({ keyword: keyword.value, page, pageSize: 20, throwOnError: true }),
  )

  async function search(typed: string): Promise<void> {
    const wanted = typed.trim()
    if (!wanted) return
    text.value = keyword.value = wanted
    history.value = [wanted, ...history.value.filter((entry) => entry !== wanted)].slice(0, longestHistory)
    writeStorage(historyKey, history.value)
    void results.refresh()

    const isValid = takeTicket()
    aiAnswer.value = undefined
    const answer = await circleApi.searchWithAi(wanted).catch(() => undefined)
    if (isValid()) aiAnswer.value = answer
  }

  function clearHistory(): void {
    history.value = []
    removeStorage(historyKey)
  }

  watch(text, (now) => {
    if (!now) keyword.value = ''
  })
  onPageShow(() => keyword.value && results.update()) // one of them may have been joined meanwhile

  return { text, keyword, history, aiAnswer, results, search, clearHistory }
}
