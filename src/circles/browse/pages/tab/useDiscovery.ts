import { computed, type Ref, ref, shallowRef, watch } from 'vue'
import type { CircleSummary } from '@/circles/browse/circle'
import { circleApi } from '@/circles/browse/circleApi'
import { toast } from '@/platform/dialogs'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

export const circleCategories = ['', '国学', '易经', '诗词', '书法', '命理', '儒家', '道家'].map((key) => ({
  key,
  label: key || '推荐',
}))

const cacheKey = 'circles:home:cache'
const batchSize = 4
const pageSize = 20

function readCache(): CircleSummary[] {
  const kept = readStorage<Partial<CircleSummary>[]>(cacheKey)
  return Array.isArray(kept) ? (kept.filter((circle) => circle?.id) as CircleSummary[]) : []
}

/** Nothing in it says who has joined what. */
function writeCache(circles: CircleSummary[]): void {
  if (circles.length)
    writeStorage(
      cacheKey,
      circles.map((circle) => ({ ...circle, isJoined: false })),
    )
  else removeStorage(cacheKey)
}

export type Discovery = ReturnType<typeof useDiscovery>

/** The circles that one could join, four at a time. The first ones are kept on the device and show at once. */
export function useDiscovery(joinedIds: Ref<Set<string>>) {
  const category = ref('')
  const circles = shallowRef(readCache())
  const total = ref(circles.value.length)
  const batchIndex = ref(0)
  const isLoading = ref(false)
  const hasFailed = ref(false)
  const more = ref<'idle' | 'loading' | 'failed'>('idle')
  let page = 1
  let generation = 0

  const hasMore = computed(() => circles.value.length < total.value)
  const unjoined = computed(() => circles.value.filter(({ id }) => !joinedIds.value.has(id)))
  const batchCount = computed(() => Math.max(1, Math.ceil(unjoined.value.length / batchSize)))
  const batch = computed(() => {
    const start = (batchIndex.value % batchCount.value) * batchSize
    return unjoined.value.slice(start, start + batchSize)
  })
  const emptyReason = computed(() => {
    if (hasMore.value) return 'more'
    if (circles.value.length) return 'all-joined'
    return category.value ? 'category' : 'none'
  })

  const fetchPage = (number: number) =>
    circleApi.fetchCircles({ category: category.value, page: number, pageSize })

  /** A quiet load leaves what is shown, also when it fails. */
  async function load(quiet = false): Promise<void> {
    const own = ++generation
    more.value = 'idle'
    isLoading.value = !quiet
    hasFailed.value = false
    const answer = await fetchPage(1).catch(() => undefined)
    if (own !== generation || (quiet && !answer)) return
    isLoading.value = false
    hasFailed.value = !answer
    circles.value = answer?.data ?? []
    total.value = answer?.total ?? 0
    page = 1
    batchIndex.value = 0
    if (answer && !category.value) writeCache(answer.data)
  }

  async function loadNextPage(): Promise<void> {
    const [own, countBefore] = [generation, batchCount.value]
    more.value = 'loading'
    const answer = await fetchPage(page + 1).catch(() => undefined)
    if (own !== generation) return
    more.value = answer ? 'idle' : 'failed'
    if (!answer) return
    const known = new Set(circles.value.map(({ id }) => id))
    const shownBefore = batch.value.length
    circles.value = [...circles.value, ...answer.data.filter(({ id }) => !known.has(id))]
    total.value = answer.data.length ? answer.total : circles.value.length
    page++
    // An empty batch is filled first, or its circles would be passed over.
    if (!shownBefore && batch.value.length) return
    if (batchCount.value > countBefore) batchIndex.value = countBefore
    else if (hasMore.value) void toast('这一批暂无新圈子，继续换一批')
  }

  async function nextBatch(): Promise<void> {
    if (more.value === 'loading') return
    if (batchIndex.value < batchCount.value - 1) batchIndex.value++
    else if (hasMore.value) await loadNextPage()
    else batchIndex.value = 0
  }

  watch(category, () => load())
  // Coming back from a circle that one has only looked at, one is still at the same batch.
  watch(
    () => [...joinedIds.value].sort().join(),
    () => (batchIndex.value = 0),
  )
  void load(circles.value.length > 0)

  return {
    category,
    batch,
    batchIndex,
    batchCount,
    hasMore,
    more,
    isLoading,
    hasFailed,
    emptyReason,
    load,
    nextBatch,
  }
}
