import { ref, shallowRef } from 'vue'
import { useLoad } from '@/core/page/useLoad'
import { useAccountChange } from '@/core/session/useAccountChange'
import { readStorage, writeStorage } from '@/platform/storage'
import type { VideoListItem } from '@/video/video'
import { defaultVideoHotWords, videoApi } from '@/video/videoApi'

const videoSearchHistoryKey = 'video_search_history'

function readHistory(): string[] {
  const stored = readStorage(videoSearchHistoryKey)
  return Array.isArray(stored) ? stored.filter((word) => typeof word === 'string') : []
}

export function useVideoSearch() {
  const text = ref('')
  /** What the hits are for; empty while the person is typing. */
  const keyword = ref('')
  const history = ref(readHistory())
  const hotWords = shallowRef(defaultVideoHotWords)
  const suggestions = shallowRef<VideoListItem[]>([])
  const { content: hits, isLoading, error, reload } = useLoad(() => videoApi.search(keyword.value), [])

  useAccountChange(() => (history.value = readHistory()), { orSignIn: true })
  videoApi.getHotWords().then(
    (words) => (hotWords.value = words.length ? words : defaultVideoHotWords),
    () => {}, // the usual ones stay
  )

  function keepHistory(words: string[]): void {
    history.value = words.slice(0, 10)
    writeStorage(videoSearchHistoryKey, history.value)
  }

  async function search(word: string): Promise<void> {
    if (!word.trim()) return
    text.value = word
    keyword.value = word.trim()
    if (!history.value.includes(word)) keepHistory([word, ...history.value])
    hits.value = []
    await reload()
    if (hits.value.length || isLoading.value || error.value || suggestions.value.length) return
    suggestions.value = (await videoApi.listItems(1, 50, 'hot').catch(() => [])).slice(0, 4)
  }

  function edit(typed: string): void {
    text.value = typed
    keyword.value = ''
  }

  return {
    text,
    keyword,
    history,
    hotWords,
    hits,
    suggestions,
    isLoading,
    error,
    search,
    edit,
    clearHistory: () => keepHistory([]),
  }
}
