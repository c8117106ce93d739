import { computed, reactive, ref } from 'vue'
import { activityApi } from '@/account/activity/activityApi'
import type { FollowEntry } from '@/account/activity/follows'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'

export type FollowTab = 'following' | 'followers'

/** Whom one follows and who follows one, in two tabs. One following is changed at a time. */
export function useFollows<Lists extends Record<FollowTab, FollowEntry[]>>(
  fetch: () => Promise<Lists>,
  { once = false } = {},
) {
  const lists = usePageContent(async () => reactive(await fetch()) as Lists, undefined, {
    needsAccount: true,
    once,
  })
  const tab = ref<FollowTab>('following')
  const tabs = computed(() => [
    { key: 'following' as const, label: '关注', count: lists.value && String(lists.value.following.length) },
    { key: 'followers' as const, label: '粉丝', count: lists.value && String(lists.value.followers.length) },
  ])
  const { busy, run } = useAction()

  /** Resolves whether it was changed; the person is then marked in both lists. */
  const toggle = ({ id, isFollowing }: FollowEntry) =>
    run(
      async () => {
        await (isFollowing ? activityApi.unfollowUser(id) : activityApi.followUser(id))
        const { following = [], followers = [] } = lists.value ?? {}
        for (const entry of [...following, ...followers])
          if (entry.id === id) entry.isFollowing = !isFollowing
      },
      { key: id, fallback: '操作失败' },
    )

  return { lists, tab, tabs, changingId: busy, toggle }
}

export function describeRelation({ isFollowing, isFollowedBy }: FollowEntry): string {
  if (!isFollowedBy) return ''
  return isFollowing ? '互相关注' : '关注了你'
}
