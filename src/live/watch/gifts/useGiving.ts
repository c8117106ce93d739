import { reactive } from 'vue'
import { useAction } from '@/core/page/useAction'
import { useTicket } from '@/core/page/useTicket'
import { getCurrentUserId } from '@/core/session/session'
import { giftEventFromBroadcast, giftEventFromResponse } from '@/live/room/gifts/giftEvent'
import { useGiftEffects } from '@/live/room/gifts/useGiftEffects'
import type { LiveGift } from '@/live/service/watchRecords'
import type { Rights } from '@/live/watch/room/rights'
import type { SdkMessage } from '@/platform/chat/chatService'
import { confirm, toast } from '@/platform/dialogs'
import { isGiftUnsettled, sendLiveGift } from './giftApi'
import type { GiftPurse } from './useGiftPurse'

/** The gifts of one room: one's own, and the effects of all. */
export function useGiving(
  roomId: string,
  purse: GiftPurse,
  rights: Rights,
  onGiven: (recordId: string, text: string) => void,
) {
  const state = reactive({ isSheetOpen: false })
  const { scheduler: effects, lanes } = useGiftEffects()
  const { busy, run } = useAction()
  const takeTicket = useTicket()
  const getContext = () => ({ roomId, lookupGift: purse.findGift, selfUserId: getCurrentUserId() })
  effects.enterRoom(roomId)

  function openGiftSheet(): void {
    if (!rights.check('gift')) return
    state.isSheetOpen = true
    void purse.read()
  }

  async function sendGift({ id, name, price }: LiveGift): Promise<void> {
    const { record, recordId } = await purse.spend(price, () => sendLiveGift(roomId, id))
    effects.push(giftEventFromResponse(record, getContext()))
    onGiven(recordId, `送出 ${name} x1`)
    state.isSheetOpen = false
  }

  async function confirmGift(): Promise<void> {
    const { selectedGiftId, coinBalance } = purse.state
    const gift = purse.findGift(selectedGiftId)
    if (!gift || busy.value || !rights.check('gift')) return
    if (!purse.isReady.value) return toast('请先完成消费保护设置')
    // The coins that are missing may have gone into this very gift: only the server can tell.
    if (coinBalance < gift.price && !isGiftUnsettled(roomId, gift.id)) return toast('国学币余额不足')
    const isValid = takeTicket()
    const message = `${gift.name} · ${gift.price} 国学币\n当前余额 ${coinBalance} 国学币`
    const isWanted = await confirm({ title: '确认送出心意', message, confirmText: '确认送出' })
    if (!isWanted || !isValid() || !rights.check('gift')) return
    if (!(await run(() => sendGift(gift), { done: '心意已送达', fallback: '发送失败，请重试' })))
      rights.refresh()
  }

  return {
    state,
    effects,
    lanes,
    openGiftSheet,
    confirmGift,
    isSending: () => Boolean(busy.value),
    showBroadcast: (message: SdkMessage) => void effects.push(giftEventFromBroadcast(message, getContext())),
  }
}
