import type { PageContent } from '@/core/page/usePageContent'
import { signInNeeded } from '@/core/server/apiAnswer'

/** What is said in place of content that is not there. */
export interface StateTexts {
  /** Why one must be signed in, such as "登录后查看你的订单". */
  signedOut?: string | false
  signedOutTitle?: string
  signedOutIcon?: string
  /** How many grey cards stand for a list that is loading. Any other shape goes into the "loading" slot. */
  skeleton?: number
  /** What is on its way, such as "古籍馆加载中". A screen reader hears it over grey cards. */
  loadingText?: string
  /** What could not be loaded, such as "评论加载失败". */
  errorTitle?: string
  /** Said in place of the failure's own words. */
  errorText?: string
  retryText?: string
  /** For a screen reader, which should hear what is tried again. */
  retryLabel?: string
  /** Offers "返回" beside it, where trying again may well not help. */
  wayBack?: boolean
  /** What will appear here one day. */
  empty?: string | false
  emptyTitle?: string
  emptyIcon?: string
  /** The one way on from an empty page. */
  emptyAction?: string
  /** For a screen reader, when the button alone does not say where it leads. */
  emptyActionLabel?: string
}

/**
 * With `content`, that says which state holds, and the texts are only its words. Without it, a state holds while its
 * text or flag is given: `:empty="!shown.length && '没有符合条件的圈子'"`.
 */
export interface ContentProps<Value = unknown> extends StateTexts {
  content?: PageContent<Value>
  /** The record is not there, such as "订单不存在". */
  missing?: string | false
  /** The button that leads back from there. */
  missingAction?: string
  loading?: boolean
  /** Why it could not be loaded. */
  error?: string
}

/** What a page's frame takes. A frame around another passes all of it on in one line, as `MerchantPage` does. */
export interface FrameSlots<Value> {
  default?(slot: { value: NonNullable<Value> }): unknown
  /** A .bottom-bar that comes with the content. */
  bar?(slot: { value: NonNullable<Value> }): unknown
  /** What stays in every state, such as tabs. */
  head?(): unknown
  /** In the title bar. */
  right?(): unknown
  loading?(): unknown
}

/** A page shows exactly one of these. */
export function contentStateOf({
  content,
  signedOut,
  missing,
  loading,
  error,
  empty,
  emptyTitle,
}: ContentProps) {
  if (content ? content.isSignedOut : signedOut) return 'signedOut'
  if ((error || content?.error) === signInNeeded) return 'signedOut'
  if (content?.isClosed) return 'closed'
  // A page without words of its own for an unknown record shows the server's, as a failure.
  if (content ? content.isMissing && (missing || !content.error) : missing) return 'missing'
  if (loading || content?.isLoading) return 'loading'
  if (error || content?.error) return 'failed'
  if (!content) return empty ? 'empty' : 'content'
  if (content.isEmpty && (empty || emptyTitle)) return 'empty'
  return content.value == null ? 'missing' : 'content'
}

/** In the state "content" the value is there. */
export const shownOf = <Value>({ content }: ContentProps<Value>) => content?.value as NonNullable<Value>
