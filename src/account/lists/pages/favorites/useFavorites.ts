import { computed, ref } from 'vue'
import { activityApi } from '@/account/activity/activityApi'
import type { FavoriteItem } from '@/account/activity/favorites'
import { thingKinds } from '@/account/activity/thingKinds'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'

const tabKeys = ['all', 'course', 'classic', 'article', 'video', 'product', 'circle_post'] as const
type Tab = (typeof tabKeys)[number]

export function useFavorites() {
  const tab = ref<Tab>('all')
  const favorites = usePageContent(activityApi.getFavorites, [], {
    needsAccount: true,
    keepOnFailure: true,
    isEmpty: (): boolean => !shown.value.length,
  })
  const listIn = (key: Tab) => favorites.value.filter(({ type }) => key === 'all' || type === key)
  const shown = computed(() => listIn(tab.value))
  const tabs = computed(() =>
    tabKeys.map((key) => ({
      key,
      label: key === 'all' ? '全部' : thingKinds[key].label,
      count: String(listIn(key).length),
    })),
  )

  const refreshing = useAction()
  const refresh = () =>
    refreshing.run(async () => (favorites.value = await activityApi.getFavorites()), {
      done: '已刷新',
      fallback: '刷新失败',
    })

  /** Still listed after a batch that failed in part. Sent again, they would be collected again. */
  const removed = new WeakSet<FavoriteItem>()
  const cancelling = useAction()

  async function removeAll(chosen: FavoriteItem[]) {
    const calls = chosen
      .filter((one) => !removed.has(one))
      .map((one) => activityApi.removeFavorite(one.targetType, one.targetId).then(() => removed.add(one)))
    await Promise.allSettled(calls) // no second try begins while a call of this one is on its way
    await Promise.all(calls)
    favorites.value = favorites.value.filter(({ id }) => !chosen.some((one) => one.id === id))
  }

  const cancel = (chosen: FavoriteItem[]) =>
    cancelling.run(() => removeAll(chosen), { done: `已取消${chosen.length}个收藏`, fallback: '操作失败' })

  return {
    favorites,
    tab,
    tabs,
    shown,
    refresh,
    isRefreshing: refreshing.busy,
    cancel,
    isCancelling: cancelling.busy,
  }
}
