import { onScopeDispose, ref } from 'vue'
import { useTicket } from '@/core/page/useTicket'
import { toKeyword } from '@/discovery/search/openResults'
import { searchApi } from '@/discovery/search/searchApi'

const pause = 250

/** Asks when the typing pauses; an answer to what the field no longer holds is dropped. */
export function useSuggestions() {
  const suggestions = ref<string[]>([])
  const takeTicket = useTicket()
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))

  /** An empty text also ends what is under way. */
  function onKeywordInput(text: string) {
    clearTimeout(timer)
    const [isValid, keyword] = [takeTicket(), toKeyword(text)]
    if (!keyword) {
      suggestions.value = []
      return
    }
    timer = setTimeout(async () => {
      const found = await searchApi.getSuggestions(keyword, 8)
      if (isValid()) suggestions.value = found
    }, pause)
  }

  return { suggestions, onKeywordInput }
}
