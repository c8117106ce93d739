import { computed, ref } from 'vue'
import { activityApi } from '@/account/activity/activityApi'
import { type LikeTargetType, likeFilterTabs } from '@/account/activity/likes'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'

type Tab = LikeTargetType | 'all'

export function useLikes() {
  const tab = ref<Tab>('all')
  const likes = usePageContent(activityApi.getMyLikes, [], {
    needsAccount: true,
    once: true,
    isEmpty: (): boolean => !shown.value.length,
  })
  const listIn = (key: Tab) => likes.value.filter(({ target }) => key === 'all' || target.type === key)
  const shown = computed(() => listIn(tab.value))
  const tabs = computed(() =>
    likeFilterTabs.map(({ value, label }) => ({ key: value, label, count: listIn(value).length })),
  )
  const { busy: leaving, run } = useAction()

  async function takeBack(id: string) {
    const isDone = await run(() => activityApi.removeMyLike(id), {
      key: id,
      done: '已取消点赞',
      fallback: '操作失败',
    })
    if (isDone) likes.value = likes.value.filter((like) => like.id !== id)
  }

  return { likes, tab, tabs, shown, leaving, takeBack }
}
