import { BrandConfig, loadBrandConfig } from '@/core/config/brandConfig'
import { currentPagePath, navigate } from '@/core/navigation/navigation'
import { copyAndTell } from '@/core/page/copyAndTell'
import { path } from '@/core/server/path'
import { addReferralParam } from '@/core/session/referral'
import { analytics } from '@/core/shell/analytics'
import { saveToAlbum } from '@/platform/album'
import { toast } from '@/platform/dialogs'
import { getNativeSharing, type SharedLink } from '@/platform/sharing'

type LinkQuery = Record<string, unknown>

/**
 * A link to the app that opens in any browser, for what a page draws: empty while no public address is known, and there
 * as soon as one is. Fields without a value are left out.
 */
export function findH5Link(page = '', query: LinkQuery = {}): string {
  const base = BrandConfig.h5Url.replace(/\/+$/, '')
  if (!base) return ''
  const fields = Object.entries(query)
    .filter(([, value]) => String(value ?? ''))
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(String(value))}`)
  return [[base, page.replace(/^\/+/, '')].filter(Boolean).join('/'), fields.join('&')]
    .filter(Boolean)
    .join('?')
}

/** The same for somebody who shares: waits for the public address, and rejects when there is none. */
export async function buildH5Link(page?: string, query?: LinkQuery): Promise<string> {
  if (!findH5Link()) await loadBrandConfig()
  const link = findH5Link(page, query)
  if (!link) throw new Error('未配置 H5 公网地址，无法生成分享链接')
  return link
}

/** Names whoever shares it as the referrer. */
export const buildReferralLink = async (page: string, query?: LinkQuery): Promise<string> =>
  addReferralParam(await buildH5Link(page, query))

export interface ShareOptions {
  title: string
  text?: string
  /** The page on top when there is none. */
  url?: string | Promise<string>
  imageUrl?: string
}

/**
 * Passes a link on with the phone's share sheet, the browser's, or at last as a copy. Resolves false when the person
 * cancelled or nothing worked.
 */
export async function shareViaSystem({ title, text = '', url, imageUrl }: ShareOptions): Promise<boolean> {
  const href = await Promise.resolve(url || buildH5Link(currentPagePath())).catch(({ message }: Error) => {
    void toast(message)
  })
  if (!href) return false
  const { shareWithSystem } = getNativeSharing()
  const ways = [
    shareWithSystem && (() => shareWithSystem({ title, summary: text || title, href, imageUrl })),
    navigator.share && (() => navigator.share({ title, text, url: href })),
  ]
  for (const share of ways) {
    try {
      if (!share) continue
      await share()
      return true
    } catch (error) {
      if (isCancelled(error)) return false
    }
  }
  return copyLink(href)
}

/** Whether the person has closed what the phone or another app had opened. */
export function isCancelled(error: unknown): boolean {
  const { name, code, errCode, message } = Object(error) as Record<string, unknown>
  return name === 'AbortError' || code === -2 || errCode === -2 || /cancel|取消/i.test(String(message ?? ''))
}

export const copyLink = (href: string | Promise<string>): Promise<boolean> => copyAndTell(href, '链接已复制')

/** Rejects where the app has no way to WeChat, and when the person cancels. */
export async function shareToWeChat(
  scene: 'WXSceneSession' | 'WXSceneTimeline',
  link: SharedLink,
): Promise<void> {
  const { shareToWeChat: share } = getNativeSharing()
  if (!share) throw new Error('share:fail')
  return share(scene, link)
}

/** Passes a picture on, or saves it where nothing can share files. */
export async function shareImage(picture: Blob, name: string): Promise<void> {
  const { shareImageToWeChat } = getNativeSharing()
  const files = [new File([picture], `${name}.png`, { type: picture.type })]
  try {
    if (shareImageToWeChat) return await shareImageToWeChat('WXSceneSession', picture)
    if (navigator.canShare?.({ files })) return await navigator.share({ files })
  } catch (error) {
    if (isCancelled(error)) return
  }
  await saveToAlbum(picture, `${name}.png`)
  void toast('图片已保存，可从相册分享')
}

export interface ShareTarget {
  title: string
  /** Where the recipient lands: a web path or a page with its query. */
  path: string
  cover?: string
}

/** What a shell asks a page for when it shares the page itself, and the page with the poster. */
export function useShareActions() {
  return {
    toAppMessage(target: ShareTarget) {
      analytics.share('app_message', target.path)
      return { title: target.title, path: addReferralParam(target.path), imageUrl: target.cover }
    },
    toTimeline(target: ShareTarget) {
      analytics.share('timeline', target.path)
      const [, query = ''] = addReferralParam(target.path).split('?')
      return { title: target.title, query, imageUrl: target.cover }
    },
    openPoster(type: string, targetId: string): void {
      analytics.share(type, targetId)
      navigate(path`/common/share-poster?type=${type}&targetId=${targetId}`)
    },
  }
}
