import { computed, type Ref, reactive, ref, watch } from 'vue'
import { getPresentation, isModuleVisible } from '@/core/config/presentation'
import { getAccessToken } from '@/core/session/session'
import { searchApi, searchPageSize } from '@/discovery/search/searchApi'
import { readSearchResults, type SearchResults, type SearchTab } from '@/discovery/search/searchResults'
import { toast } from '@/platform/dialogs'
import { groupOf, keepVisible } from './searchTabs'

interface Search {
  results: SearchResults
  page: number
  noMore: boolean
}

/** Each keyword and tab is searched once, and keeps what it has loaded for as long as the page lives. */
export function useSearchResults(keyword: Ref<string>, tab: Ref<SearchTab>) {
  const searches = reactive(new Map<string, Search>())
  const key = computed(() => `${keyword.value}||${tab.value}`)
  const current = computed(() => searches.get(key.value))
  const shown = computed(() => keepVisible(current.value?.results ?? readSearchResults()))
  const error = ref('')
  const isLoading = computed(() => Boolean(keyword.value) && !current.value && !error.value)
  const isLoadingMore = ref(false)
  /** Raised by every search; what was asked for under an older one is dropped. */
  let newest = 0

  // A summary may name what has been switched off since, so it holds only for the entries under which it was written.
  // It is empty while it is on its way.
  const summaries = reactive(new Map<string, string>())
  const summaryKey = computed(() => `${keyword.value}||${JSON.stringify(getPresentation().entries)}`)
  const summary = computed(() =>
    tab.value === 'all' && isModuleVisible('agent') ? summaries.get(summaryKey.value) : undefined,
  )

  async function requestAiSummary() {
    const { contents, courses } = shown.value
    const entries = [
      ...contents.slice(0, 4).map(({ title, summary }) => ({ title, content: summary })),
      ...courses.slice(0, 3).map(({ title, intro = '' }) => ({ title, content: intro })),
    ]
    if (!entries.length || !isModuleVisible('agent')) return
    const askedFor = summaryKey.value
    summaries.set(askedFor, '')
    const text = await searchApi.aiSummary(keyword.value, entries).catch(() => '')
    summaries.set(askedFor, text || '这次没能总结，请直接看下面的结果。')
  }

  async function runSearch() {
    const number = ++newest
    error.value = ''
    isLoadingMore.value = false
    if (!isLoading.value) return
    const [askedFor, group] = [key.value, groupOf(tab.value)]
    const results = await searchApi.search(keyword.value, tab.value).catch(() => undefined)
    if (number !== newest) return
    if (!results) {
      error.value = '搜索失败，请重试'
      return
    }
    searches.set(askedFor, { results, page: 1, noMore: !group || results[group].length < searchPageSize })
    if (getAccessToken()) void searchApi.saveHistory(keyword.value)
    if (!group) await requestAiSummary()
  }
  watch(key, runSearch, { immediate: true })

  async function loadMoreResults() {
    const [number, search, group] = [newest, current.value, groupOf(tab.value)]
    if (!group || !search || search.noMore || isLoadingMore.value) return
    isLoadingMore.value = true
    const more = await searchApi.search(keyword.value, tab.value, search.page + 1).catch(() => undefined)
    if (number !== newest) return
    isLoadingMore.value = false
    if (!more) return toast('加载失败，请重试')
    const items: { href: string }[] = search.results[group]
    const known = new Set(items.map(({ href }) => href))
    items.push(...more[group].filter(({ href }) => !known.has(href)))
    search.page++
    search.noMore = more[group].length < searchPageSize
  }

  const footer = computed(() => {
    const group = groupOf(tab.value)
    if (!group || !shown.value[group].length) return ''
    if (isLoadingMore.value) return '加载中…'
    return current.value?.noMore ? '已经到底了' : '上滑加载更多'
  })

  return { shown, summary, isLoading, error, footer, runSearch, loadMoreResults }
}
