import { onScopeDispose, reactive } from 'vue'
import type { VoiceQuota } from '@/agents/voice/offers'
import { voiceApi } from '@/agents/voice/voiceApi'
import {
  isNotDeployed,
  mapVoiceSessionState,
  type VoiceContext,
  type VoiceSession,
  type VoiceSessionStart,
  type VoiceState,
} from '@/agents/voice/voiceSession'
import { useTicket } from '@/core/page/useTicket'
import { hasPurchaseIdentity } from '@/core/purchaseIdentity/identities'
import { isRefusal } from '@/core/server/apiAnswer'
import { getAccountRevision } from '@/core/session/session'
import { onPageShow, onPageUnload } from '@/platform/pageStack/hooks'

const usualIdleSeconds = 60
const pingEveryMs = 5000

const createRequestId = () => `c${Date.now().toString(36)}${Math.random().toString(36).slice(2, 10)}`
const secondsSince = (time: number) => Math.floor((Date.now() - time) / 1000)

const blank = () => ({
  state: 'loading' as VoiceState,
  notOpenText: '',
  errorText: '',
  retryable: false,
  isMock: false,
  topic: '',
  quota: undefined as VoiceQuota | undefined,
  session: undefined as VoiceSession | undefined,
  elapsedSeconds: 0,
  idleTimeoutSeconds: usualIdleSeconds,
  idleSecondsLeft: usualIdleSeconds,
})

/**
 * One metered talk with the assistant.
 *
 *   state         event                           state
 *   loading       service open, closed, silent    idle, not_open, failed
 *   idle, failed  start                           connecting
 *   connecting    session active                  connected
 *   connecting    refused                         failed; the next start has a new key
 *   connecting    no answer                       failed; the next start has the same key, and finds that session
 *   connected     hang up, nothing said for long,
 *                 or the server has ended it      ending, then ended, also when the server cannot be told
 *   any           the page is left                a session that runs, or is answered later, is ended
 */
export function useVoiceSession(context: VoiceContext) {
  const call = reactive(blank())
  const takeTicket = useTicket()
  let clientRequestId = ''
  let ticker: ReturnType<typeof setInterval> | undefined
  let lastInputAt = 0
  let lastPingAt = 0
  let checkedFor: number | undefined
  let hasLeft = false

  const stopTicker = () => clearInterval(ticker)

  function showNotOpen(text?: string) {
    call.notOpenText = text || '云竹语音暂未开放，你可以先用文字和云竹聊。'
    call.state = 'not_open'
  }

  function showFailure(errorText: string, retryable: boolean) {
    Object.assign(call, { state: 'failed', errorText, retryable })
  }

  function showRejection(error: unknown, text: string) {
    if (isNotDeployed(error)) showNotOpen('云竹语音服务正在升级，请先用文字和云竹聊。')
    else showFailure(text, true)
  }

  /** Begins anew for each person. */
  async function check() {
    if (checkedFor === getAccountRevision()) return
    checkedFor = getAccountRevision()
    const isValid = takeTicket()
    stopTicker()
    clientRequestId = ''
    Object.assign(call, blank())
    try {
      const { available, isMock = false, scenes, userMessage } = await voiceApi.getVoiceCapabilities()
      if (!isValid()) return
      call.isMock = isMock
      if (!available || scenes?.[context.scene]?.open === false) return showNotOpen(userMessage)
      call.state = 'idle'
      if (hasPurchaseIdentity()) call.quota = await voiceApi.myVoiceQuota().catch(() => undefined)
    } catch (error) {
      if (isValid()) showRejection(error, '网络不太稳定，请稍后再试')
    }
  }

  async function start() {
    if (call.state !== 'idle' && call.state !== 'failed') return
    const isValid = takeTicket()
    clientRequestId ||= createRequestId()
    Object.assign(call, { state: 'connecting', errorText: '', session: undefined })
    try {
      const answer = await voiceApi.startVoiceSession(context, clientRequestId)
      if (hasLeft) abandon(answer.session)
      else if (isValid()) open(answer)
    } catch (error) {
      if (isValid()) showRejection(error, '没有接通，请稍后再试')
    }
  }

  function open({ available, userMessage, session, context: about, error, policy }: VoiceSessionStart) {
    if (!available) return showNotOpen(userMessage)
    clientRequestId = ''
    Object.assign(call, { session, isMock: Boolean(session?.isMock), topic: about?.topic ?? '' })
    if (error) return showFailure(error.message, error.retryable)

    const startedAt = Date.now()
    lastInputAt = lastPingAt = startedAt
    call.state = mapVoiceSessionState(session)
    call.elapsedSeconds = 0
    call.idleSecondsLeft = call.idleTimeoutSeconds = policy?.idleTimeoutSeconds || usualIdleSeconds
    stopTicker()
    ticker = setInterval(() => {
      call.elapsedSeconds = secondsSince(startedAt)
      call.idleSecondsLeft = Math.max(0, call.idleTimeoutSeconds - secondsSince(lastInputAt))
      if (call.state === 'connected' && !call.idleSecondsLeft) void end('idle_timeout')
    }, 1000)
  }

  /** The countdown begins anew at once; the server hears of it at most every five seconds. */
  function noteInput() {
    if (!call.session || call.state !== 'connected') return
    lastInputAt = Date.now()
    call.idleSecondsLeft = call.idleTimeoutSeconds
    if (lastInputAt - lastPingAt < pingEveryMs) return
    lastPingAt = lastInputAt
    voiceApi.sendVoiceInput(call.session.id).catch((error) => {
      if (isRefusal(error)) void end('user_hangup') // the time is used up: the server tells how it ended
    })
  }

  async function end(reason: 'user_hangup' | 'idle_timeout') {
    if (!call.session || call.state !== 'connected') return
    const isValid = takeTicket()
    stopTicker()
    call.state = 'ending'
    try {
      const { session } = await voiceApi.endVoiceSession(call.session.id, call.elapsedSeconds, reason)
      const state = mapVoiceSessionState(session)
      if (isValid()) Object.assign(call, { session, state: state === 'ending' ? 'ended' : state })
    } catch {
      if (isValid())
        Object.assign(call, { state: 'ended', errorText: '挂断请求没有送达，系统会在超时后自动结束本次通话' })
    }
  }

  function abandon(session?: VoiceSession) {
    if (session && ['connecting', 'connected'].includes(mapVoiceSessionState(session)))
      voiceApi.endVoiceSession(session.id, call.elapsedSeconds, 'page_exit').catch(() => {})
  }

  void check()
  onPageShow(check)
  onScopeDispose(stopTicker)
  onPageUnload(() => {
    hasLeft = true
    stopTicker()
    if (call.state === 'connected' || call.state === 'connecting') abandon(call.session)
  })

  return { call, start, noteInput, hangUp: () => end('user_hangup') }
}
