import { ref } from 'vue'
import { growthApi } from '@/account/growth/growthApi'
import { normalizeProfile, toProfileSummary } from '@/account/profile/profile'
import { profileApi } from '@/account/profile/profileApi'
import { walletApi } from '@/account/wallet/walletApi'
import { recommendApi } from '@/content/feed/recommendApi'
import { getUnreadNotifyCount } from '@/content/support/unreadNotices'
import { usePageContent } from '@/core/page/usePageContent'
import { usePolling } from '@/core/page/usePolling'
import { getAccessToken } from '@/core/session/session'
import { useAccountChange } from '@/core/session/useAccountChange'
import { getPurchaseOwner, listPurchaseRecords, type PurchaseOwner } from '@/payments/apple/purchaseOwner'
import { onPageShow } from '@/platform/pageStack/hooks'
import { isIosPlatform } from '@/platform/system'
import { findLastStudy } from './lastStudy'

const visitor = normalizeProfile({ nickname: '登录 / 注册', bio: '暂不登录也可以浏览首页、圈子和发现内容' })

function findGuest(): PurchaseOwner | undefined {
  try {
    return isIosPlatform() && !getAccessToken() ? getPurchaseOwner() : undefined
  } catch {
    return undefined
  }
}

/** What the tab shows. Each part loads by itself, and only the person themselves must not fail. */
export function useProfile() {
  const isSignedIn = ref(Boolean(getAccessToken()))

  /** Stays `empty` for a visitor, and until it has been read. */
  const useOwn = <Value>(fetch: () => Promise<Value>, empty: Value) =>
    usePageContent(async () => (getAccessToken() ? fetch() : empty), empty)

  const parts = {
    profile: usePageContent(async () => (getAccessToken() ? profileApi.getProfileCore() : visitor), null, {
      keepOnFailure: true,
    }),
    summary: useOwn(profileApi.getSummary, toProfileSummary()),
    title: useOwn(growthApi.getEquippedTitle, ''),
    income: useOwn<number | null>(async () => (await walletApi.getWithdrawInfo()).availableBalance, null),
    lastStudy: useOwn(findLastStudy, undefined),
    unread: useOwn(getUnreadNotifyCount, 0),
    recommended: useOwn(() => recommendApi.getForScene('guess_like'), []),
    guestPurchases: usePageContent(async () => {
      const guest = findGuest()
      return guest ? listPurchaseRecords(guest) : null
    }, null),
  }

  usePolling(parts.summary.load, 10_000)
  onPageShow(() => {
    isSignedIn.value = Boolean(getAccessToken())
  })
  useAccountChange(() => {
    isSignedIn.value = Boolean(getAccessToken())
    for (const part of Object.values(parts)) void part.load()
  })

  return { isSignedIn, ...parts }
}
