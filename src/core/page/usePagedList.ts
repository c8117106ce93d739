import { computed, type Ref, ref } from 'vue'

export interface Page<Item> {
  items: Item[]
  /** Of the whole list, when the server tells. */
  total?: number
  /** How many records the server sent, when some of them are not in `items`. */
  received?: number
}

export interface PagedListOptions<Item> {
  /** Loads one page. A server that wants to know how many records to leave out gets `(page - 1) * pageSize`. */
  fetcher(params: Record<string, unknown> & { page: number; pageSize: number }): Promise<Page<Item>>
  /** The filters of the list, asked for anew before every page. */
  getParams?: () => Record<string, unknown>
  pageSize?: number
  /** Which page is the last: one that is not full, one that is empty, or the one that completes the total. */
  endsBy?: 'shortPage' | 'emptyPage' | 'total'
  /** Drops what the list already has, as happens when new records push old ones onto the next page. */
  idOf?: (item: Item) => string
}

/** A list that grows page by page. No operation rejects: what went wrong stands in `error` or `moreError`. */
export function usePagedList<Item>(options: PagedListOptions<Item>) {
  const { fetcher, getParams, pageSize = 20, endsBy = 'shortPage', idOf } = options
  const list = ref([]) as Ref<Item[]>
  const total = ref(0)
  const page = ref(1)
  const loading = ref(false)
  const loadingMore = ref(false)
  const error = ref('')
  const moreError = ref('')
  const hasMore = ref(false)
  const isEmpty = computed(() => !loading.value && !error.value && !list.value.length)
  const loadStatus = computed(() => {
    if (loadingMore.value) return 'loading'
    return !hasMore.value && list.value.length ? 'nomore' : 'more'
  })
  /** Raised by every refresh; an answer that belongs to an older one is dropped. */
  let newest = 0
  let revalidating = false

  const fetchPage = (number: number) => fetcher({ ...getParams?.(), page: number, pageSize })

  const mayFollow = ({ items, total, received = items.length }: Page<Item>, number: number) => {
    if (endsBy === 'total') return received > 0 && number * pageSize < (total ?? 0)
    return received >= (endsBy === 'emptyPage' ? 1 : pageSize)
  }

  function append(to: Item[], items: Item[]): void {
    const known = new Set(idOf && to.map(idOf))
    to.push(...items.filter((item) => !idOf || !known.has(idOf(item))))
  }

  /** Begins again at the first page. The old items stay until the answer is there. */
  async function refresh(): Promise<void> {
    const ticket = ++newest
    loading.value = true
    error.value = ''
    moreError.value = ''
    page.value = 1
    try {
      const answer = await fetchPage(1)
      if (ticket !== newest) return
      list.value = answer.items
      total.value = answer.total ?? answer.items.length
      hasMore.value = mayFollow(answer, 1)
    } catch (failure) {
      if (ticket !== newest) return
      error.value = (failure as Error).message || '加载失败，请稍后重试'
      list.value = []
      total.value = 0
      hasMore.value = false
    }
    loading.value = false
  }

  /** Fetches all pages again that are shown, without a sign of it. */
  async function revalidate(): Promise<void> {
    if (loading.value || loadingMore.value || revalidating) return
    revalidating = true
    const ticket = newest
    try {
      const items: Item[] = []
      let answer: Page<Item>
      let number = 0
      do {
        answer = await fetchPage(++number)
        if (ticket !== newest) return
        append(items, answer.items)
      } while (number < page.value && mayFollow(answer, number))
      list.value = items
      total.value = answer.total ?? items.length
      page.value = number
      hasMore.value = mayFollow(answer, number) && items.length < (answer.total ?? Infinity)
      error.value = ''
    } catch {
      // What is shown stays as it is.
    } finally {
      revalidating = false
    }
  }

  async function loadMore(): Promise<void> {
    if (loading.value || loadingMore.value || revalidating || !hasMore.value) return
    const ticket = newest
    loadingMore.value = true
    moreError.value = ''
    try {
      const answer = await fetchPage(page.value + 1)
      if (ticket !== newest) return
      append(list.value, answer.items)
      page.value++
      hasMore.value = mayFollow(answer, page.value)
    } catch (failure) {
      if (ticket === newest) moreError.value = (failure as Error).message || '加载失败'
    } finally {
      loadingMore.value = false
    }
  }

  return {
    list,
    total,
    page,
    pageSize,
    loading,
    loadingMore,
    error,
    /** Why the last `loadMore` failed; the next one asks for the same page again. */
    moreError,
    hasMore,
    isEmpty,
    loadStatus,
    refresh,
    revalidate,
    loadMore,
  }
}
