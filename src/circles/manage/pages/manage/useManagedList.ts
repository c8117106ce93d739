import { computed, watch } from 'vue'
import { managedPageSize } from '@/circles/manage/manageApi'
import { type Page, usePagedList } from '@/core/page/usePagedList'

/** The members or the posts of a tab: loaded when it is first shown, and again as long as it has none. */
export function useManagedList<Item extends { id: string }>(
  read: (page: number) => Promise<Page<Item>>,
  isShown: () => boolean,
) {
  const list = usePagedList<Item>({
    fetcher: ({ page }) => read(page),
    pageSize: managedPageSize,
    endsBy: 'total',
    idOf: ({ id }) => id,
  })
  const loaded = computed(() => list.list.value.length)
  const total = computed(() => (list.hasMore.value ? list.total.value : loaded.value))
  const isFirstLoad = computed(() => list.loading.value && !loaded.value)

  watch(isShown, (shown) => shown && !loaded.value && !list.loading.value && list.refresh(), {
    immediate: true,
  })

  return { list, loaded, total, isFirstLoad }
}
