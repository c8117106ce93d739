import { ref } from 'vue'
import { type BoundAccount, securityApi } from '@/account/security/securityApi'
import { usePageContent } from '@/core/page/usePageContent'
import { useTicket } from '@/core/page/useTicket'
import { failureText, isRefusal } from '@/core/server/apiAnswer'
import { getCurrentUserId } from '@/core/session/session'
import { useAccountChange } from '@/core/session/useAccountChange'
import { linkProviders } from './linkProviders'

export type LinkRow = BoundAccount & { isAvailable: boolean }

async function fetchRows(): Promise<LinkRow[]> {
  const known = (await securityApi.getBoundAccounts()).filter(({ provider }) => provider in linkProviders)
  const check = ({ provider }: BoundAccount) => linkProviders[provider].isAvailable().catch(() => false)
  return Promise.all(known.map(async (account) => ({ ...account, isAvailable: await check(account) })))
}

/** One link or unlink at a time, and only for the account that began it. */
export function useLinkedAccounts() {
  const rows = usePageContent(fetchRows, undefined, { needsAccount: true, once: true })
  const isBusy = ref(false)
  const notice = ref('')
  const unlinking = ref<LinkRow>()
  const takeTicket = useTicket()

  function finish(outcome: string) {
    notice.value = outcome
    isBusy.value = false
    unlinking.value = undefined
  }

  useAccountChange(() => {
    finish('登录账号已变化，请重新发起操作')
    void rows.load()
  })

  async function operate(
    { provider, isBound }: LinkRow,
    act: (userId: string, isCurrent: () => boolean) => Promise<unknown>,
    texts: Record<'done' | 'unread' | 'failed', string>,
  ) {
    if (isBusy.value) return
    const isCurrent = takeTicket()
    isBusy.value = true
    notice.value = ''
    try {
      await act(getCurrentUserId(), isCurrent).catch(async (failure) => {
        if (isRefusal(failure)) throw failure
        // Only the answer may have been lost.
        const now = await securityApi.getBoundAccounts().catch(() => [])
        if (!now.some((one) => one.provider === provider && one.isBound !== isBound)) throw failure
      })
      if (isCurrent()) await rows.load()
      if (isCurrent()) finish(rows.error ? texts.unread : texts.done)
    } catch (failure) {
      if (isCurrent()) finish(failureText(failure, texts.failed))
    }
  }

  function link(row: LinkRow) {
    const { authorize, link: send, texts } = linkProviders[row.provider]
    return operate(
      row,
      async (userId, isCurrent) => {
        const proof = await authorize()
        if (isCurrent()) await send(proof, userId)
      },
      { done: texts.linked, unread: '绑定已完成，状态加载失败，请重试', failed: texts.failed },
    )
  }

  const unlink = (row: LinkRow) =>
    operate(row, (userId) => securityApi.toggleBind(row.provider, false, userId), {
      done: `${row.name}已解绑`,
      unread: '解绑已完成，状态加载失败，请重试',
      failed: '解绑失败，请重试',
    })

  return { rows, isBusy, notice, unlinking, link, unlink }
}
