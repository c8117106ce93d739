import { computed, type Ref, reactive, ref, watch } from 'vue'
import type { CircleDetail } from '@/circles/browse/circle'
import { circleApi } from '@/circles/browse/circleApi'
import { joinForFree } from '@/circles/browse/joinForFree'
import { listPendingCircleIds } from '@/circles/browse/joinRequest'
import { circleAddress, openMyJoinRequests, openRenewal } from '@/circles/browse/links'
import { redirectPage, useAmendAddress } from '@/core/navigation/navigation'
import { useTicket } from '@/core/page/useTicket'
import { path } from '@/core/server/path'
import { getAccessToken } from '@/core/session/session'
import { goToLogin } from '@/core/session/signIn'
import { toast } from '@/platform/dialogs'

const stranger = { joined: false, expired: false, pending: false }

async function readStanding({ id, needApproval }: CircleDetail) {
  if (!getAccessToken()) return stranger
  const { joined, expired } = await circleApi.fetchMembershipStatus(id, true, { throwOnError: true })
  const requests = !joined && needApproval ? await circleApi.fetchMyJoinRequests(true) : []
  return { joined, expired, pending: listPendingCircleIds(requests).includes(id) }
}

/** The one button that carries the whole way into a circle. */
export function usePreviewJoin(circle: Ref<CircleDetail>, inviteCode: Ref<string>) {
  const state = reactive({
    ...stranger,
    joined: circle.value.isJoined,
    checking: false,
    joining: false,
    unconfirmed: false,
    /** Paid for, and not a member yet. */
    awaitsPayment: false,
  })
  const isPurchaseOpen = ref(false)
  const areRulesOpen = ref(false)
  const takeTicket = useTicket()
  const amendAddress = useAmendAddress()
  let newestCheck: (() => boolean) | undefined

  const mode = computed(() => {
    if (circle.value.type !== 'FREE') return 'paid'
    return circle.value.needApproval ? 'approval' : 'free'
  })
  const isMember = () => state.joined && !state.expired
  const enter = () => redirectPage(circleAddress(circle.value.id))

  /** Resolves false when a newer check has taken its place, or the page is gone. */
  async function check(): Promise<boolean> {
    const isValid = takeTicket()
    newestCheck = isValid
    state.checking = true
    const standing = await readStanding(circle.value).catch(() => undefined)
    if (newestCheck === isValid) state.checking = false
    if (!isValid()) return false
    Object.assign(state, standing, { unconfirmed: !standing })
    if (standing && isMember() && state.awaitsPayment) {
      state.awaitsPayment = false
      enter()
    }
    return true
  }

  async function join(): Promise<void> {
    if (state.joining) return
    state.joining = true
    const outcome = await joinForFree(circle.value.id, inviteCode.value)
    if (outcome === 'needsRules') areRulesOpen.value = true
    if (outcome === 'pending') state.pending = true
    if (outcome === 'joined' && (await check())) {
      if (isMember()) enter()
      else if (!state.unconfirmed && !state.pending) {
        state.unconfirmed = true
        void toast('正在确认加入结果，请稍后刷新')
      }
    }
    state.joining = false
  }

  /** With the code in the address, it is there again after a sign-in or a reload. */
  const keepCode = () =>
    amendAddress(path`/pkg-circle/circles/preview?id=${circle.value.id}&code=${inviteCode.value}`)

  function begin(): void {
    if (!getAccessToken()) {
      keepCode()
      goToLogin()
    } else if (mode.value === 'paid') isPurchaseOpen.value = true
    else void join()
  }

  function onPaid(): void {
    state.awaitsPayment = true
  }
  // The sheet says how the purchase has ended, so nothing leads on before it is closed.
  watch(isPurchaseOpen, (isOpen) => isOpen || !state.awaitsPayment || void check())

  /** Without `act` it waits. */
  const button = computed((): { label: string; act?: () => unknown } => {
    if (state.checking) return { label: '正在确认成员状态…' }
    if (state.joining) return { label: '正在处理…' }
    if (state.awaitsPayment) return { label: '已支付 · 刷新权益', act: check }
    if (state.unconfirmed) return { label: '状态未确认 · 重试', act: check }
    if (state.expired) return { label: '续费后继续交流', act: () => openRenewal(circle.value.id) }
    if (state.joined) return { label: '进入圈子', act: enter }
    if (state.pending) return { label: '查看申请进度', act: openMyJoinRequests }
    return { label: { paid: '加入圈子', approval: '申请加入', free: '免费加入' }[mode.value], act: begin }
  })

  const statusLine = computed(() => {
    if (state.awaitsPayment) return '支付已确认，成员权益正在同步，请勿重复付款。'
    return state.unconfirmed ? '暂时无法确认成员状态，重试后再继续。' : ''
  })

  return { state, mode, button, statusLine, isPurchaseOpen, areRulesOpen, check, join, keepCode, onPaid }
}
