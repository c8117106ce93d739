import { computed, ref, shallowRef } from 'vue'
import type { CircleSummary } from '@/circles/browse/circle'
import { circleApi } from '@/circles/browse/circleApi'
import { listPendingCircleIds } from '@/circles/browse/joinRequest'
import { settleAll } from '@/core/server/settleAll'
import { getAccessToken, getAccountRevision } from '@/core/session/session'
import { onPageShow } from '@/platform/pageStack/hooks'
import { type CircleActivityItem, readActivity } from './activity'

const noActivity = { items: [] as CircleActivityItem[], hasPartlyFailed: false }

/** The person's circles, their requests and what goes on there: read anew whenever the page is shown. */
export function useJoinedCircles() {
  const circles = shallowRef<CircleSummary[]>([])
  const pendingIds = shallowRef<string[]>([])
  const activity = shallowRef(noActivity)
  const isSignedIn = ref(Boolean(getAccessToken()))
  const isLoading = ref(isSignedIn.value)
  const hasFailed = ref(false)
  let generation = 0
  let account = getAccountRevision()

  async function load(): Promise<void> {
    const own = ++generation
    const isOutdated = () => own !== generation
    if (account !== getAccountRevision()) {
      account = getAccountRevision()
      circles.value = []
      pendingIds.value = []
      activity.value = noActivity
    }
    isSignedIn.value = Boolean(getAccessToken())
    isLoading.value = isSignedIn.value
    hasFailed.value = false
    if (!isSignedIn.value) return

    const { answers } = await settleAll({
      joined: circleApi.fetchJoinedCircles(true, { throwOnError: true }),
      requests: circleApi.fetchMyJoinRequests(true),
    })
    if (isOutdated()) return
    if (account !== getAccountRevision()) return load() // the session has ended meanwhile
    hasFailed.value = !answers.joined
    circles.value = answers.joined ?? []
    if (answers.requests) pendingIds.value = listPendingCircleIds(answers.requests)

    const read = await readActivity(circles.value)
    if (isOutdated()) return
    activity.value = read
    isLoading.value = false
  }
  onPageShow(load)

  const joinedIds = computed(() => new Set(circles.value.map(({ id }) => id)))
  return { circles, joinedIds, pendingIds, activity, isSignedIn, isLoading, hasFailed, load }
}
