import { isRouteAllowed } from '@/core/config/gates'
import { toast } from '@/platform/dialogs'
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

export function createNavigation(
  options: Pick<PageStackOptions, 'pages' | 'brokenPage' | 'history' | 'resolve' | 'onMissingPage'>,
): PageStack {
  stack = createPageStack({ ...options, entry: entryPage, attributes: pageAttributes })
  followTopPage(stack, options.pages)
  return stack
}

/**
 * Opens what a link names: a page such as "/pkg-circle/circles/detail?id=1" or a web path such as "/circles/1". A tab
 * takes the place of the current page.
 */
export function navigate(link: string): void {
  const address = resolveRoute(link)
  if (!isRouteAllowed(address)) return void toast('当前功能暂不开放，请稍后重试')
  const [path] = address.split('?')
  const opened = tabPagePaths.includes(path) ? stack.replace(address) : stack.push(address)
  opened.catch(showNavigationFailure)
}

/** Always puts a new page on top, even for a tab. Resolves false, and has said why, when it does not open. */
export async function openPage(link: string): Promise<boolean> {
  const address = findOpenRoute(link)
  if (!address) return false
  try {
    await stack.push(address)
    return true
  } catch (failure) {
    showNavigationFailure(failure)
    return false
  }
}

/** The page takes the place of the current one. */
export function redirectPage(link: string): void {
  const address = findOpenRoute(link)
  if (address) stack.replace(address).catch(showNavigationFailure)
}

/**
 * Closes all pages and opens this one, or else the other. Resolves when that is over, whichever way it ends.
 */
export async function relaunchPage(link: string, otherwise?: string): Promise<void> {
  const address = findOpenRoute(link)
  const isOpen =
    Boolean(address) &&
    (await stack.relaunch(address!).then(
      () => true,
      () => false,
    ))
  if (!isOpen && otherwise) await relaunchPage(otherwise)
}

/** For when all that is open was loaded for somebody else. */
export function restartPages(): void {
  stack?.restart().catch(ignore)
}

/** Undefined, and said so, when the page is closed at the moment. */
function findOpenRoute(link: string): string | undefined {
  const address = resolveRoute(link)
  if (isRouteAllowed(address)) return address
  void toast('当前功能暂不开放')
}

export function goBack(count = 1): void {
  stack.back(count).catch(ignore)
}

export function goBackOrHome(): void {
  if (stack.pages.value.length > 1) goBack()
  else stack.relaunch(entryPage).catch(ignore)
}

/** The person sees that nothing has moved, and can try again. */
const ignore = () => {}

/** The address of the page on top, exactly as it was opened; empty while none is open yet. */
export const currentPagePath = () => stack?.currentPagePath() ?? ''

/** The last one is on top. */
export const getOpenPages = () => stack?.pages.value ?? []

/** Sees every navigation before it happens. */
export const interceptNavigation = (interceptor: Interceptor) => stack.intercept(interceptor)

/** For an entry that leads nowhere yet. */
export const showInDevelopment = () => void toast('功能开发中')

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
