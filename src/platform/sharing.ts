export interface SharedLink {
  title: string
  summary?: string
  href: string
  imageUrl?: string
}

/** What a native shell offers. A share that the person cancels rejects with code -2 or a text with "cancel". */
export interface NativeSharing {
  /** To a chat or the timeline of WeChat. */
  shareToWeChat?(scene: 'WXSceneSession' | 'WXSceneTimeline', link: SharedLink): Promise<void>
  shareImageToWeChat?(scene: 'WXSceneSession' | 'WXSceneTimeline', image: Blob): Promise<void>
  /** The phone's own share sheet. */
  shareWithSystem?(link: SharedLink): Promise<void>
}

let native: NativeSharing = {}

/** For a native shell, and for tests. In a browser there is none. */
export function setNativeSharing(sharing: NativeSharing): void {
  native = sharing
}

export const getNativeSharing = (): NativeSharing => native
