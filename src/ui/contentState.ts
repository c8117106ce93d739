export interface ContentProps {
  /** Nobody is signed in: why that is needed, such as "登录后查看你的订单". */
  signedOut?: string | false
  loading?: boolean
  /** Why it could not be loaded. */
  error?: string
  /** What could not be loaded, such as "评论加载失败". */
  errorTitle?: string
  /** There is nothing to show: what will appear here one day. */
  empty?: string | false
  emptyIcon?: string
  /** The one way on from an empty page. */
  emptyAction?: string
  /** For a screen reader, when the button alone does not say where it leads. */
  emptyActionLabel?: string
}

/** A page shows exactly one of these. */
export function contentStateOf({ signedOut, loading, error, empty }: ContentProps) {
  if (signedOut) return 'signedOut'
  if (loading) return 'loading'
  if (error) return 'failed'
  return empty ? 'empty' : 'content'
}
