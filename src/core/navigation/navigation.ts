import { isClientConfigFresh } from '@/core/config/clientConfig'
import { isRouteAllowed } from '@/core/config/gates'
import { toast } from '@/platform/dialogs'
import { parseAddress } from '@/platform/pageStack/address'
import { usePageId } from '@/platform/pageStack/hooks'
import {
  createPageStack,
  type Interceptor,
  type PageStack,
  type PageStackOptions,
} from '@/platform/pageStack/stack'
import { entryPage, pageAttributes, tabPagePaths } from './pageRegistry'
import { followTopPage } from './topPage'
import { resolveRoute } from './webPaths'

let stack: PageStack
let awaitConfig: (() => Promise<void>) | undefined

interface NavigationOptions
  extends Pick<PageStackOptions, 'pages' | 'brokenPage' | 'history' | 'resolve' | 'onMissingPage'> {
  /** Resolves when it is known which pages are closed, or cannot be learned. */
  awaitConfig?: () => Promise<void>
}

export function createNavigation(options: NavigationOptions): PageStack {
  awaitConfig = options.awaitConfig
  stack = createPageStack({ ...options, entry: entryPage, attributes: pageAttributes })
  followTopPage(stack, options.pages)
  return stack
}

/**
 * Opens what a link names: a page such as "/pkg-circle/circles/detail?id=1" or a web path such as "/circles/1". A tab
 * takes the place of the current page.
 */
export function navigate(link: string): void {
  const open = (address: string) =>
    tabPagePaths.includes(address.split('?')[0]) ? stack.replace(address) : stack.push(address)
  passGate(link, open, '当前功能暂不开放，请稍后重试').catch(showNavigationFailure)
}

/** Always puts a new page on top, even for a tab. Resolves false, and has said why, when it does not open. */
export function openPage(link: string): Promise<boolean> {
  return passGate(link, stack.push).catch((failure) => {
    showNavigationFailure(failure)
    return false
  })
}

/** For a caller with words of its own: rejects, and says nothing, when the page does not open. */
export const tryPage = (link: string, { replace = false } = {}): Promise<boolean> =>
  passGate(link, replace ? stack.replace : stack.push)

/** The page takes the place of the current one. */
export function redirectPage(link: string): void {
  passGate(link, stack.replace).catch(showNavigationFailure)
}

/**
 * Closes all pages and opens this one, or else the other. Resolves when that is over, whichever way it ends.
 */
export async function relaunchPage(link: string, otherwise?: string): Promise<void> {
  const from = currentPagePath()
  const isOpen = await passGate(link, (address) => stack.relaunch(address)).catch(() => false)
  if (!isOpen && otherwise && from === currentPagePath()) await relaunchPage(otherwise)
}

/** For when all that is open was loaded for somebody else. */
export async function restartPages(): Promise<void> {
  if (!isRouteAllowed(currentPagePath())) await awaitConfig?.()
  await stack?.restart().catch(() => relaunchPage(entryPage))
}

/**
 * Opens the page unless it is closed, which is then said. One that is closed only for want of an answer waits for it, and
 * stays shut without a word when the person has gone elsewhere by then.
 */
async function passGate(
  link: string,
  open: (address: string) => Promise<void>,
  refusal = '当前功能暂不开放',
): Promise<boolean> {
  const address = resolveRoute(link)
  if (!isRouteAllowed(address) && !isClientConfigFresh()) {
    const from = currentPagePath()
    await awaitConfig?.()
    if (from && from !== currentPagePath()) return false
  }
  if (!isRouteAllowed(address)) {
    void toast(refusal)
    return false
  }
  await open(address)
  return true
}

export function goBack(count = 1): void {
  stack.back(count).catch(ignore)
}

export function goBackOrHome(): void {
  if (stack.pages.value.length > 1) goBack()
  else stack.relaunch(entryPage).catch(ignore)
}

/** For a gesture that the phone does not know itself. */
export function pressBack(): void {
  if (!stack.takePress()) goBackOrHome()
}

/** For a page that belongs under another: when it is the only one, that page takes its place. */
export function goBackOr(link: string): void {
  if (stack.pages.value.length > 1) goBack()
  else redirectPage(link)
}

/** Leaves the current page for this one: back when it lies below, else in its place. So two arrows never make a circle. */
export function returnTo(link: string): void {
  if (stack.pages.value.at(-2)?.path === parseAddress(resolveRoute(link)).path) goBack()
  else redirectPage(link)
}

/** For a page that comes to show more than its address says, such as the id of a record that it has made. */
export function useAmendAddress(): (link: string) => void {
  const id = usePageId()
  return (link) => stack.amend(id, resolveRoute(link))
}

/**
 * Whether this page is the one on top, and none is on its way. Ask before leading on from it after a wait: whoever has
 * gone elsewhere meanwhile would lose the page that they have opened. What is shown on the page itself is guarded by
 * `useTicket`.
 */
export function useIsOnTop(): () => boolean {
  const id = usePageId()
  return () => !stack.loading.value && getOpenPages().at(-1)?.id === id
}

/** The person sees that nothing has moved, and can try again. */
const ignore = () => {}

/** The address of the page on top, exactly as it was opened; empty while none is open yet. */
export const currentPagePath = () => stack?.currentPagePath() ?? ''

/** The last one is on top. */
export const getOpenPages = () => stack?.pages.value ?? []

/** Sees every navigation before it happens. */
export const interceptNavigation = (interceptor: Interceptor) => stack.intercept(interceptor)

export const navigationFailureTexts = {
  page_missing: '页面暂不可用，请返回',
  stack_limit: '打开的页面过多，请先返回',
  timeout: '页面打开超时',
  in_progress: '页面正在打开，请稍候',
  cancelled: '页面跳转已取消',
  unknown: '页面打开失败',
}

/** The first that fits says what went wrong. A native shell has its own words for it. */
const failureKinds: [RegExp, keyof typeof navigationFailureTexts][] = [
  [/(page|route).*not (found|exist)|not (found|exist).*(page|route)/is, 'page_missing'],
  [/(webview|page|stack).*(limit|exceed)|limit.*(webview|page|stack)/is, 'stack_limit'],
  [/timeout|timed out/i, 'timeout'],
  [/navigating|navigation.*in progress|already opening/is, 'in_progress'],
  [/cancel|intercept|abort/i, 'cancelled'],
]

export function showNavigationFailure(failure: unknown, show: (text: string) => unknown = toast): void {
  const message = String((failure as Error | undefined)?.message ?? '')
  const kind = failureKinds.find(([pattern]) => pattern.test(message))?.[1] ?? 'unknown'
  show(navigationFailureTexts[kind])
}
