import { computed, ref, watch } from 'vue'
import type { FeedItem } from '@/content/feed/feedItem'
import { fetchSmartFeed } from '@/content/feed/smartFeedApi'
import { getPresentation } from '@/core/config/presentation'
import type { HomeChannelId } from '@/core/config/presentationConfig'
import { usePagedList } from '@/core/page/usePagedList'
import { postJsonSilent } from '@/core/server/requestClient'
import { toast } from '@/platform/dialogs'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

const labels: Record<HomeChannelId, string> = {
  recommend: '推荐',
  following: '关注',
  hot: '热门',
  local: '同城',
}

const cacheKey = 'feed:home:cache'

export type DislikeReason = 'not_interested' | 'reduce_this_type'

/** The feed of the home page: one channel at a time, page by page. The first page of 推荐 waits for the next start. */
export function useHomeFeed() {
  const channels = computed(() => getPresentation().homeChannels.map((key) => ({ key, label: labels[key] })))
  const channel = ref<HomeChannelId>('recommend')
  watch(
    channels,
    (all) => {
      if (!all.some(({ key }) => key === channel.value)) channel.value = all[0]?.key ?? 'recommend'
    },
    { immediate: true },
  )

  const cards = usePagedList({
    // People of the same city have a page of their own.
    getParams: () => ({ asked: channel.value === 'local' ? 'recommend' : channel.value }),
    fetcher: ({ page, pageSize, asked }) => fetchSmartFeed(page, pageSize, asked),
    idOf: ({ type, id }) => `${type}:${id}`,
    keepOnFailure: true,
    startWith: readKept(),
    onFirstPage(items) {
      if (channel.value !== 'recommend') return
      if (items.length) writeStorage(cacheKey, items)
      else removeStorage(cacheKey)
    },
  })

  /** Says whether pulling down has brought anything. */
  async function refresh() {
    const [asked, first] = [channel.value, cards.list.value[0]?.id]
    await cards.refresh()
    if (asked !== channel.value) return
    const newFirst = cards.list.value[0]?.id
    if (!cards.error.value) void toast(newFirst && newFirst !== first ? '已为你推荐新内容' : '暂无更新')
    else if (newFirst) void toast('刷新失败，请稍后重试')
  }

  async function dislike({ id, type, title }: FeedItem, reason: DislikeReason) {
    const content = JSON.stringify({ feedId: id, feedType: type, title, reason })
    await postJsonSilent('/users/feedback', { type: 'feed_dislike', content }).catch(() => {}) // it goes all the same
    cards.list.value = cards.list.value.filter((item) => item.id !== id)
    void toast('将减少此类内容')
  }

  return { channels, channel, cards, refresh, dislike }
}

function readKept(): FeedItem[] {
  const kept = readStorage(cacheKey)
  return Array.isArray(kept) ? kept : []
}
