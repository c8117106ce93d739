import { computed, ref, watch } from 'vue'
import { isNotEnrolled } from '@/business/partners/notEnrolled'
import { type StationHomeItem, stationBrandApi } from '@/business/station/stationBrandApi'
import { isContentVisible } from '@/core/config/presentation'
import { usePageContent } from '@/core/page/usePageContent'
import { usePagedList } from '@/core/page/usePagedList'
import { captureReferrer, type StationNavigation, stationNavigationKey } from '@/core/session/referral'
import { onPageShow, onPullDownRefresh, onReachBottom, usePageQuery } from '@/platform/pageStack/hooks'
import { removeStorage, writeStorage } from '@/platform/storage'

/** For so long the home and chart tabs lead back into the station. */
const visitLength = 30 * 60_000

/** The feed calls a book a classic, a slot an ebook. */
const keyOf = ({ type, id }: StationHomeItem) => `${type === 'ebook' ? 'classic' : type}:${id}`

/** The station that the address names, or else the person's own, and the cards on its home. */
export function useStationHome() {
  const query = usePageQuery()
  const askedCode = query.ref || query.s || query.code || query.station
  removeStorage(stationNavigationKey)
  captureReferrer(query)

  const station = usePageContent(
    async () => {
      const code = askedCode || (await stationBrandApi.getMyStationCode())
      if (!code) throw new Error('分站不存在或未开通')
      const [brand, pinned] = await Promise.all([
        stationBrandApi.getBrand(code),
        stationBrandApi.getPinnedBoards(code),
      ])
      return { brand, pinned }
    },
    undefined,
    { keepOnFailure: true },
  )
  const brand = computed(() => station.value?.brand)
  const isUnknown = computed(() => isNotEnrolled(station.error, ['不存在', 'NOT_FOUND', '404', '没有开通']))

  watch(brand, (loaded) => {
    if (!loaded?.id) return
    const visit: StationNavigation = { code: loaded.code, id: loaded.id, expires: Date.now() + visitLength }
    writeStorage(stationNavigationKey, visit)
  })

  const channel = ref('recommend')
  const feed = usePagedList({
    fetcher: ({ page }) => stationBrandApi.getFeed(page, channel.value),
    getParams: () => ({ channel: channel.value }),
    idOf: keyOf,
    keepOnFailure: true,
  })
  void feed.refresh()
  onPageShow(() => feed.update({ once: true }))
  onPullDownRefresh(feed.refresh)
  onReachBottom(() => feed.moreError.value || feed.loadMore())

  const items = computed(() => {
    const pinned = channel.value === 'recommend' ? (station.value?.pinned ?? []) : []
    const known = new Set<string>()
    return [...pinned, ...feed.list.value].filter(
      (item) => isContentVisible(item.type) && !known.has(keyOf(item)) && known.add(keyOf(item)),
    )
  })

  return { station, brand, isUnknown, channel, feed, items }
}
