import { ref, watch } from 'vue'
import { classicsApi } from '@/classics/classicsApi'
import { usePageContent } from '@/core/page/usePageContent'
import { useTicket } from '@/core/page/useTicket'

const longestHistory = 10

export function useBookSearch() {
  const text = ref('')
  /** The word whose results are shown; empty while the person is typing. */
  const searched = ref('')
  const suggestions = ref<string[]>([])
  const history = ref<string[]>([])

  const opening = usePageContent(() => classicsApi.search(''), undefined, { once: true })
  watch(
    () => opening.value,
    (answer) => (history.value = answer?.history ?? []),
  )

  const results = usePageContent(
    async () => (searched.value ? (await classicsApi.search(searched.value)).results : []),
    undefined,
    {
      once: true,
      filters: () => searched.value,
    },
  )

  const takeTicket = useTicket()
  watch(text, async (typed) => {
    const isValid = takeTicket()
    if (typed === searched.value && typed) return
    searched.value = ''
    if (!typed.trim()) {
      suggestions.value = []
      return
    }
    const answer = await classicsApi.search(typed).catch(() => undefined) // the last suggestions stay
    if (answer && isValid()) suggestions.value = answer.suggestions
  })

  function search(asked: string) {
    const word = asked.trim()
    if (!word) return
    text.value = searched.value = word
    history.value = [word, ...history.value.filter((other) => other !== word)].slice(0, longestHistory)
  }

  return { text, searched, suggestions, history, opening, results, search }
}
