import { appHidden } from './appVisibility'

/** Answers whether an app has taken the address. */
type AppOpener = (address: string) => boolean

let openInApp: AppOpener | undefined

/** For a native shell, and for development, where no other apps are. */
export function setAppOpener(opener: AppOpener): void {
  openInApp = opener
}

/**
 * Opens an address outside the app. An address of the web opens in the browser; any other, such as "alipays://…", in
 * the app that knows it. `onFailure` may come late: whether another app has taken over shows only after a while.
 */
export function openUrl(address: string, onFailure: (error: Error) => void = () => {}): void {
  if (/^https?:/i.test(address)) {
    window.open(address, '_blank', 'noopener')
    return
  }
  // A browser overlooks blanks and control characters in front of or inside a scheme, so it must be a plain one.
  if (!/^(?!(javascript|data|blob|file):)[a-z][a-z\d+.-]*:/i.test(address)) {
    onFailure(new Error('open:fail address refused'))
    return
  }
  if (openInApp) {
    if (!openInApp(address)) onFailure(new Error('open:fail no app for this address'))
    return
  }
  const timer = setTimeout(() => {
    stop()
    onFailure(new Error('open:fail no app for this address'))
  }, 2500)
  const stop = appHidden.on(() => {
    clearTimeout(timer)
    stop()
  })
  location.href = address
}

export const callPhone = (number: string): void => openUrl(`tel:${number.replace(/[^\d+*#]/g, '')}`)
