import { requestAppleGuest } from '@/core/purchaseIdentity/appleGuest'
import { getRestoredContentPass, takeRestoredContent } from './directClient'

/** One item that a receipt has opened, or a part of it. */
export interface RestoredContent {
  title?: string
  kind?: string
  /** Rich text, or the address of a film or file. */
  content?: string
  mediaType?: string
  contentType?: string
  videoUrl?: string
  audioUrl?: string
  fileUrl?: string
  mediaUrl?: string
  images?: string[]
  items?: { id: string; title?: string }[]
}

export type RestoredAction = 'overview' | 'chapter' | 'post'

export async function fetchRestoredContent(
  action: RestoredAction,
  page: number,
  resourceId?: string,
): Promise<RestoredContent> {
  takeRestoredContent() // throws when it may not be read any more
  const pass = getRestoredContentPass()!
  const isCurrent = () => {
    try {
      takeRestoredContent()
      return pass === getRestoredContentPass()
    } catch {
      return false
    }
  }
  const content = await requestAppleGuest<RestoredContent>('/apple-iap/receipt-recovery/content', {
    method: 'POST',
    body: { capability: pass.capability, action, resourceId, page },
    timeout: 30_000,
    guard: isCurrent,
  })
  if (pass !== getRestoredContentPass()) throw new Error('购买身份已变化，请回原入口核对')
  takeRestoredContent()
  return content
}

/** Where the film, the sound and the file of it are, whichever way the server names them. */
export function findMedia(reply: RestoredContent) {
  const { content, mediaType, contentType, videoUrl, audioUrl, fileUrl, mediaUrl } = reply
  const media = mediaUrl || content
  const isFilm = mediaType === 'VIDEO' || contentType === 'VIDEO'
  return {
    video: videoUrl || (isFilm && media) || '',
    audio: audioUrl || (mediaType === 'AUDIO' && media) || '',
    file: fileUrl || (contentType === 'DOCUMENT' && content) || '',
  }
}
