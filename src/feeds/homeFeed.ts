import { computed, ref, shallowRef, watch } from 'vue'
import type { FeedItem } from '@/content/feed/feedItem'
import { fetchSmartFeed } from '@/content/feed/smartFeedApi'
import { getPresentation } from '@/core/config/presentation'
import type { HomeChannelId } from '@/core/config/presentationConfig'
import { postJsonSilent } from '@/core/server/requestClient'
import { getAccountRevision } from '@/core/session/session'
import { toast } from '@/platform/dialogs'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

const labels: Record<HomeChannelId, string> = {
  recommend: '推荐',
  following: '关注',
  hot: '热门',
  local: '同城',
}

const cacheKey = 'feed:home:cache'
const pageSize = 20

export type DislikeReason = 'not_interested' | 'reduce_this_type'

/** The feed of the home page: one channel at a time, page by page. The first page of 推荐 waits for the next start. */
export function useHomeFeed() {
  const channels = computed(() => getPresentation().homeChannels.map((key) => ({ key, label: labels[key] })))
  const channel = ref<HomeChannelId>('recommend')
  const items = shallowRef<FeedItem[]>([])
  const isLoading = ref(true)
  const isRefreshing = ref(false)
  const isLoadingMore = ref(false)
  const hasMore = ref(false)
  const hasFailed = ref(false)
  const hasMoreFailed = ref(false)
  let page = 1
  /** Raised by every load; an answer that belongs to an older one is dropped. */
  let newest = 0

  watch(
    channels,
    (all) => {
      if (!all.some(({ key }) => key === channel.value)) channel.value = all[0]?.key ?? 'recommend'
    },
    { immediate: true },
  )

  async function load(number: number): Promise<'done' | 'failed' | 'stale'> {
    const ticket = ++newest
    const account = getAccountRevision()
    // People of the same city have a page of their own.
    const asked = channel.value === 'local' ? 'recommend' : channel.value
    try {
      const answer = await fetchSmartFeed(number, pageSize, asked)
      if (ticket !== newest) return 'stale'
      items.value = number === 1 ? answer.items : [...items.value, ...answer.items]
      page = number
      hasMore.value = answer.received! >= pageSize
      hasFailed.value = false
      hasMoreFailed.value = false
      if (number === 1 && channel.value === 'recommend' && account === getAccountRevision())
        keep(answer.items)
      return 'done'
    } catch {
      return ticket === newest ? 'failed' : 'stale'
    }
  }

  function keep(firstPage: FeedItem[]) {
    if (firstPage.length) writeStorage(cacheKey, firstPage)
    else removeStorage(cacheKey)
  }

  /** The first page, in place of a skeleton. */
  async function reload() {
    isLoading.value = true
    items.value = []
    hasFailed.value = false
    const end = await load(1)
    if (end === 'stale') return
    hasFailed.value = end === 'failed'
    isLoading.value = false
  }

  async function start() {
    const cached = readStorage<unknown>(cacheKey, [])
    if (!Array.isArray(cached) || !cached.length) return reload()
    items.value = cached
    isLoading.value = false
    if ((await load(1)) === 'failed') hasMore.value = true // the second page may still come
  }

  async function select(key: HomeChannelId) {
    if (key === channel.value) return
    channel.value = key
    await reload()
  }

  async function refresh() {
    const first = items.value[0]?.id
    const end = await load(1)
    isRefreshing.value = false
    if (end === 'failed') {
      hasFailed.value = !items.value.length
      if (items.value.length) void toast('刷新失败，请稍后重试')
    } else if (end === 'done') {
      const newFirst = items.value[0]?.id
      void toast(newFirst && newFirst !== first ? '已为你推荐新内容' : '暂无更新')
    }
  }

  async function loadMore() {
    if (isLoadingMore.value || isRefreshing.value || isLoading.value || !hasMore.value) return
    isLoadingMore.value = true
    hasMoreFailed.value = false
    hasMoreFailed.value = (await load(page + 1)) === 'failed'
    isLoadingMore.value = false
  }

  async function dislike({ id, type, title }: FeedItem, reason: DislikeReason) {
    const content = JSON.stringify({ feedId: id, feedType: type, title, reason })
    await postJsonSilent('/users/feedback', { type: 'feed_dislike', content }).catch(() => {}) // it goes all the same
    items.value = items.value.filter((item) => item.id !== id)
    void toast('将减少此类内容')
  }

  return {
    channels,
    channel,
    items,
    isLoading,
    isRefreshing,
    isLoadingMore,
    hasMore,
    hasFailed,
    hasMoreFailed,
    start,
    reload,
    select,
    refresh,
    loadMore,
    dislike,
  }
}
