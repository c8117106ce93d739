import { onScopeDispose, type Ref, ref, watch } from 'vue'
import { getCurrentUserId } from '@/core/session/session'
import { micSeatApi } from '@/live/seats/micSeatApi'
import { createPollLoop, type IsValid } from '@/platform/pollLoop'

const renewalPause = 20_000

/** Keeps the host's claim on the way to the viewers for as long as it is wanted. Answers what is wrong with that way. */
export function useHostLease(roomId: string, isWanted: () => boolean): Readonly<Ref<string>> {
  const warning = ref('')

  async function renewHostReady(isValid: IsValid) {
    const text = await micSeatApi.hostReady(roomId).then(
      (state) => (state?.active ? '' : '观众分发链路尚未建立，正在自动重试'),
      () => '观众分发链路续租失败，正在自动重试',
    )
    if (isValid()) warning.value = text
  }

  const loop = createPollLoop(renewHostReady, () => renewalPause)

  function withdraw() {
    if (!loop.isActive()) return
    loop.stop()
    warning.value = ''
    if (getCurrentUserId()) micSeatApi.hostNotReady(roomId).catch(() => {})
  }

  watch(isWanted, (isNowWanted) => (isNowWanted ? loop.start() : withdraw()), { flush: 'sync' })
  onScopeDispose(withdraw)
  return warning
}
