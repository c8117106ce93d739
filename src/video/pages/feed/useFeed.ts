import { computed, reactive, ref, watch } from 'vue'
import { useAmendAddress } from '@/core/navigation/navigation'
import { usePageContent } from '@/core/page/usePageContent'
import { useAccountChange } from '@/core/session/useAccountChange'
import { toast } from '@/platform/dialogs'
import { videoAddress } from '@/video/links'
import { dropRepeated, type VideoItem } from '@/video/video'
import { videoApi } from '@/video/videoApi'

/** The films of the swipe feed, which goes round, and the one that is shown. */
export function useFeed(requestedId = '') {
  const amendAddress = useAmendAddress()
  let wantedId = requestedId

  async function fetchFeed() {
    const videos = await videoApi.listFeed()
    if (wantedId && !videos.some(({ id }) => id === wantedId)) {
      const wanted = await videoApi.getById(wantedId).catch(() => undefined)
      if (wanted?.id) videos.unshift(wanted)
      else void toast('视频不存在或已下架')
    }
    const index = Math.max(
      0,
      videos.findIndex(({ id }) => id === wantedId),
    )
    return reactive({ videos, index, page: 1, hasMore: true, isGrowing: false })
  }

  const content = usePageContent(fetchFeed, undefined, { once: true })
  useAccountChange(content.load, { orSignIn: true }) // likes and follows are the viewer's own

  const videos = computed(() => content.value?.videos ?? [])
  const index = computed(() => content.value?.index ?? 0)
  const current = computed((): VideoItem | undefined => videos.value[index.value])
  /** All steps taken, forth less back: it tells a film from its next coming round. */
  const turn = ref(0)

  const placeOf = (step: number) => (index.value + step + videos.value.length) % videos.value.length

  function move(step: 1 | -1): void {
    if (!content.value || videos.value.length < 2) return
    content.value.index = placeOf(step)
    turn.value += step
    if (videos.value.length - index.value <= 3) void grow(content.value)
  }

  async function grow(feed: NonNullable<typeof content.value>): Promise<void> {
    if (feed.isGrowing || !feed.hasMore) return
    feed.isGrowing = true
    try {
      const added = dropRepeated(await videoApi.listFeed(feed.page + 1), feed.videos)
      feed.videos.push(...added)
      feed.page++
      feed.hasMore = added.length > 0
    } catch {
      // The next swipe near the end asks again.
    }
    feed.isGrowing = false
  }

  // A reload, and a sign-in on the way, come back to this film.
  watch(current, (video) => {
    if (!video?.id || video.id === wantedId) return
    wantedId = video.id
    amendAddress(videoAddress(video.id))
  })

  /** The current film and its neighbours. */
  const layers = computed(() =>
    (videos.value.length > 1 ? [-1, 0, 1] : [0]).map((step) => ({
      key: turn.value + step,
      step,
      video: videos.value[placeOf(step)],
    })),
  )

  return { content, videos, index, current, layers, move }
}
