import { getAccessToken } from '@/core/session/session'
import type { WatchContext } from '@/live/service/watchRecords'
import { toast } from '@/platform/dialogs'

const interactions = {
  comment: {
    allow: 'allowComment',
    can: 'canComment',
    visitor: '登录后可以参与公屏互动',
    barred: '当前账号暂不能发言',
    closed: '本场暂未开放公屏互动',
  },
  like: {
    allow: 'allowLike',
    can: 'canLike',
    visitor: '登录后可以点赞',
    barred: '当前账号暂不能点赞',
    closed: '本场暂未开放点赞',
  },
  gift: {
    allow: 'allowGift',
    can: 'canGift',
    visitor: '登录后可以表达心意',
    barred: '当前账号暂不能表达心意',
    closed: '本场暂未开放心意互动',
  },
} as const

/** What the viewer may do in a room. Until the server has said so, nothing. */
export function createRights(getContext: () => WatchContext | undefined, refresh: () => unknown) {
  return {
    /** For after a refusal by the server. */
    refresh: (): void => void refresh(),

    /** Tells why not, and asks again: a mute may have ended, or the first answer been lost. */
    check(interaction: keyof typeof interactions): boolean {
      const { allow, can, visitor, barred, closed } = interactions[interaction]
      const context = getContext()
      if (!getAccessToken()) void toast(visitor)
      else if (context?.viewer[can]) return true
      else {
        void toast(context?.interaction[allow] ? barred : closed)
        refresh()
      }
      return false
    },
  }
}

export type Rights = ReturnType<typeof createRights>
