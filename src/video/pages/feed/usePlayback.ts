import { computed, nextTick, reactive, ref, shallowRef, watch } from 'vue'
import { onPageHide, onPageShow } from '@/platform/pageStack/hooks'
import type { PlayerCommand } from '@/ui/AppWebVideo.vue'
import type { VideoItem } from '@/video/video'

/** After a seek the player may still tell the old place for this long. */
const seekHold = 600

const atRest = { isPlaying: false, hasFailed: false, isLandscape: false, duration: 0, played: 0 }

/** Steers the one player of the feed. `played` is a share between 0 and 1. */
export function usePlayback(current: () => VideoItem | undefined) {
  const state = reactive({ ...atRest })
  const command = shallowRef<PlayerCommand>({ seq: 0, type: 'pause' })
  const isFast = ref(false)
  const isPlayable = computed(() => Boolean(current()?.videoUrl) && !state.hasFailed)
  let isInSight = true
  let heldUntil = 0

  function send(type: PlayerCommand['type'], value?: number): void {
    command.value = { seq: command.value.seq + 1, type, value }
  }

  function pause(): void {
    state.isPlaying = false
    send('pause')
  }

  function setFast(isOn: boolean): void {
    if (isFast.value === isOn) return
    isFast.value = isOn
    send('rate', isOn ? 2 : 1)
  }

  // A new player carries out the command that it finds.
  watch(
    () => current()?.id,
    () => {
      Object.assign(state, atRest)
      isFast.value = false
      heldUntil = 0
      send(isInSight ? 'play' : 'pause')
    },
    { immediate: true },
  )

  onPageShow(() => (isInSight = true))
  onPageHide(async () => {
    isInSight = false
    setFast(false)
    await nextTick() // of two commands in one tick the player would see only the last
    pause()
  })

  return {
    state,
    command,
    isFast,
    isPlayable,
    setFast,
    play: () => send('play'),
    toggle: () => (state.isPlaying ? pause() : send('play')),
    seek(share: number): void {
      state.played = share
      heldUntil = Date.now() + seekHold
      send('seek', state.duration * share)
    },
    /** For the player's events of these names. */
    listeners: {
      play: () => (state.isPlaying = true),
      pause: () => (state.isPlaying = false),
      error: () => Object.assign(state, { hasFailed: true, isPlaying: false }),
      timeupdate({ detail }: { detail: { currentTime: number; duration: number } }) {
        state.duration = detail.duration || state.duration
        if (Date.now() >= heldUntil)
          state.played = state.duration && Math.min(1, detail.currentTime / state.duration)
      },
      loadedmetadata({
        detail: { width, height, duration },
      }: {
        detail: { width: number; height: number; duration: number }
      }) {
        state.duration = duration
        state.isLandscape = height > 0 && width > 1.1 * height
      },
    },
  }
}
