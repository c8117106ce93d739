import { onScopeDispose, reactive } from 'vue'
import type { LivePlayUrl } from '@/content/live/getPlayUrl'
import type { Sitting } from '@/live/watch/sitting'

export const mostRecoveries = 5
/** For a change of picture within one stream, after which the player has nothing to tell. */
const noticeTime = 4000

const modeOf = ({ streamMode }: LivePlayUrl) => streamMode || 'ORIGIN'

/** The stream of a room, and getting it back when it breaks. `reload` reads the room again and ends in `open`. */
export function usePlayback(roomId: string, cache: Sitting['playUrlCache'], reload: () => unknown) {
  const state = reactive({
    /** The player exists while there is one. */
    playUrl: undefined as LivePlayUrl | undefined,
    /** A player that has failed is no good any more: each take gets a new one. */
    take: 0,
    errorText: '',
    playerNotice: '',
    /** Recoveries since it last played. */
    retryCount: 0,
  })
  let isBroken = false
  let recovery: ReturnType<typeof setTimeout> | undefined
  let noticeTimer: ReturnType<typeof setTimeout> | undefined

  /** Nothing happens by itself any more. */
  function rest(): void {
    clearTimeout(recovery)
    clearTimeout(noticeTimer)
    recovery = undefined
    state.playerNotice = ''
  }
  onScopeDispose(rest)

  async function open(isCurrent: () => boolean): Promise<void> {
    const playUrl = await cache.get(roomId)
    if (!isCurrent()) return
    if (!playUrl?.hls) throw new Error('直播间加载失败，请重试')
    if (isBroken) state.take++
    isBroken = false
    state.playUrl = playUrl
  }

  function close(errorText = ''): void {
    rest()
    cache.forget(roomId)
    Object.assign(state, { playUrl: undefined, errorText })
  }

  function retryPlayback(): void {
    isBroken = true
    if (recovery) return
    if (state.retryCount === mostRecoveries) {
      close('画面连续恢复失败，请检查网络后重试，或上下滑动切换其他直播间')
      return
    }
    rest()
    const delay = Math.min(8000, 800 * 2 ** state.retryCount++)
    state.playerNotice = `网络波动，${Math.ceil(delay / 1000)} 秒后尝试第 ${state.retryCount} 次恢复…`
    recovery = setTimeout(() => {
      rest()
      reload()
    }, delay)
  }

  function notePlaying(): void {
    rest()
    isBroken = false
    state.retryCount = 0
  }

  /** An address may change with each answer, so only another kind of picture is a reason to take it. */
  async function checkStreamMode(isCurrent: () => boolean): Promise<void> {
    if (!state.playUrl) return
    const fresh = await cache.fetchAnew(roomId)
    if (!isCurrent() || !state.playUrl || recovery || modeOf(fresh) === modeOf(state.playUrl)) return
    rest()
    state.playUrl = fresh
    state.playerNotice = modeOf(fresh) === 'MIXED' ? '已切换至多人连麦画面' : '已返回主播画面'
    noticeTimer = setTimeout(rest, noticeTime)
  }

  return {
    state,
    isPlayable: () => Boolean(state.playUrl) && !isBroken,
    open,
    close,
    rest,
    retryPlayback,
    notePlaying,
    checkStreamMode,
  }
}
