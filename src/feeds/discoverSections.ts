import { computed, reactive, ref } from 'vue'
import { type FeedItem, isShowableFeedItem } from '@/content/feed/feedItem'
import { fetchSmartFeedCategory } from '@/content/feed/smartFeedApi'
import { getPresentationState } from '@/core/config/presentation'
import { toast } from '@/platform/dialogs'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

/** What the discover page shows, and where there is more of it. */
const discoverSections = [
  { type: 'course', title: '精选课程', more: '/pkg-course/home/index' },
  { type: 'classic', title: '经典古籍', more: '/pkg-classics/home/index' },
  { type: 'video', title: '热门短视频', more: '/videos' },
  { type: 'live', title: '正在直播', more: '/pkg-live/plaza/index' },
  { type: 'article', title: '热门文章', more: '/pkg-circle/articles/index' },
  { type: 'product', title: '掌柜好物', more: '/pkg-mall/home/index' },
]

export const discoverFeedCacheKey = 'discover:home:cache'
const pageSize = 4

const makeSection = (section: (typeof discoverSections)[number]) => ({
  ...section,
  items: [] as FeedItem[],
  page: 1,
  isLoadingMore: false,
  hasMore: false,
})
export type DiscoverSection = ReturnType<typeof makeSection>

/** Each section loads for itself; one that fails keeps what it had. */
export function useDiscoverSections() {
  const sections = reactive(discoverSections.map(makeSection))
  const visible = computed(() => {
    const { contentVisible } = getPresentationState()
    return sections.filter(({ type }) => contentVisible(type))
  })
  const isEmpty = computed(() => visible.value.every(({ items }) => !items.length))
  const isLoading = ref(true)
  /** Nothing came, and there is nothing to show. */
  const hasFailed = ref(false)
  /** Something came, or something older is there. */
  const isIncomplete = ref(false)

  /** Shows what the last visit has left. */
  function restore() {
    const cached = Object(readStorage(discoverFeedCacheKey)) as Record<string, unknown>
    for (const section of sections) {
      const items = cached[section.type]
      if (!Array.isArray(items)) continue
      section.items = items.filter(isShowableFeedItem)
      section.hasMore = section.items.length >= pageSize
    }
    isLoading.value = isEmpty.value
  }

  async function loadFirstPage(section: DiscoverSection) {
    const answer = await fetchSmartFeedCategory(section.type, 1, pageSize, { throwOnError: true })
    section.items = answer.items
    section.page = 1
    section.hasMore = answer.received! >= pageSize
  }

  async function load() {
    hasFailed.value = false
    isLoading.value = isEmpty.value
    const ends = await Promise.allSettled(visible.value.map(loadFirstPage))
    const failures = ends.filter(({ status }) => status === 'rejected').length
    isLoading.value = false
    hasFailed.value = failures > 0 && failures === ends.length && isEmpty.value
    isIncomplete.value = failures > 0 && !hasFailed.value
    if (failures < ends.length) keep()
  }

  function keep() {
    const firstItems = sections.map(({ type, items }) => [type, items.slice(0, pageSize)])
    if (sections.every(({ items }) => !items.length)) removeStorage(discoverFeedCacheKey)
    else writeStorage(discoverFeedCacheKey, Object.fromEntries(firstItems))
  }

  async function loadMore(section: DiscoverSection) {
    if (section.isLoadingMore || !section.hasMore) return
    section.isLoadingMore = true
    const { items, received } = await fetchSmartFeedCategory(section.type, section.page + 1, pageSize)
    section.isLoadingMore = false
    if (!received) return void toast('暂时没有更多，稍后再试')
    section.items.push(...items)
    section.page++
    section.hasMore = received >= pageSize
  }

  return { visible, isEmpty, isLoading, hasFailed, isIncomplete, restore, load, loadMore }
}
