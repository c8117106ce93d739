import { computed, reactive, ref } from 'vue'
import { isShowableFeedItem } from '@/content/feed/feedItem'
import { fetchSmartFeedCategory } from '@/content/feed/smartFeedApi'
import { getPresentationState } from '@/core/config/presentation'
import { usePagedList } from '@/core/page/usePagedList'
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
const noMore = '暂时没有更多，稍后再试'

function useSection(section: (typeof discoverSections)[number], kept: unknown) {
  const cards = usePagedList({
    async fetcher({ page }) {
      const answer = await fetchSmartFeedCategory(section.type, page, pageSize, { throwOnError: true })
      if (page > 1 && !answer.received) throw new Error(noMore) // the button stays, for later
      return answer
    },
    pageSize,
    keepOnFailure: true,
    startWith: Array.isArray(kept) ? kept.filter(isShowableFeedItem) : [],
  })
  return reactive({ ...section, ...cards })
}
type DiscoverSection = ReturnType<typeof useSection>

/** Each section begins with what the last visit has left and loads for itself; one that fails keeps what it had. */
export function useDiscoverSections() {
  const kept = Object(readStorage(discoverFeedCacheKey)) as Record<string, unknown>
  const sections = discoverSections.map((section) => useSection(section, kept[section.type]))
  const visible = computed(() => {
    const { contentVisible } = getPresentationState()
    return sections.filter(({ type }) => contentVisible(type))
  })
  const isEmpty = computed(() => visible.value.every(({ list }) => !list.length))
  const failures = computed(() => visible.value.filter(({ error }) => error).length)
  const haveAllFailed = computed(() => failures.value > 0 && failures.value === visible.value.length)
  /** Nothing came, and there is nothing to show. */
  const hasFailed = computed(() => haveAllFailed.value && isEmpty.value)
  /** Something came, or something older is there. */
  const isIncomplete = computed(() => failures.value > 0 && !hasFailed.value)
  /** The sections appear together: one that came late would push the others down. */
  const isLoading = ref(isEmpty.value)

  async function load() {
    isLoading.value = isEmpty.value
    await Promise.all(visible.value.map(({ refresh }) => refresh()))
    isLoading.value = false
    if (!haveAllFailed.value) keep()
  }

  function keep() {
    const firstItems = sections.map(({ type, list }) => [type, list.slice(0, pageSize)])
    if (sections.every(({ list }) => !list.length)) removeStorage(discoverFeedCacheKey)
    else writeStorage(discoverFeedCacheKey, Object.fromEntries(firstItems))
  }

  async function loadMore(section: DiscoverSection) {
    await section.loadMore()
    if (section.moreError) void toast(noMore)
  }

  return { visible, isEmpty, isLoading, hasFailed, isIncomplete, load, loadMore }
}
