import type { Page } from '@/core/page/usePagedList'
import { listIn } from '@/core/server/listIn'
import { getJsonSilent } from '@/core/server/requestClient'
import { type FeedItem, isShowableFeedItem, normalizeFeedItem } from './feedItem'

async function fetchItems(address: string): Promise<Page<FeedItem>> {
  const records = listIn(Object(await getJsonSilent(address)).items)
  const items = records.map(normalizeFeedItem).filter((item) => item !== undefined)
  return { items: items.filter(isShowableFeedItem), received: records.length }
}

/** One page of a channel of the home page. */
export const fetchSmartFeed = (page = 1, pageSize = 20, channel = 'recommend') =>
  fetchItems(
    `/recommend/smart-feed/feed?page=${page}&pageSize=${pageSize}&channel=${encodeURIComponent(channel)}`,
  )

/** One page of the things of one type. A failure gives an empty page, unless the caller wants to know. */
export async function fetchSmartFeedCategory(
  type: string,
  page = 1,
  pageSize = 6,
  { throwOnError = false } = {},
): Promise<Page<FeedItem>> {
  const nothing = { items: [], received: 0 }
  if (type === 'post') return nothing
  try {
    return await fetchItems(
      `/recommend/smart-feed/category?type=${encodeURIComponent(type)}&page=${page}&size=${pageSize}`,
    )
  } catch (error) {
    if (throwOnError) throw error
    return nothing
  }
}
