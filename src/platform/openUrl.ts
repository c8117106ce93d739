import { appHidden } from './appVisibility'

/**
 * Opens an address outside the app. An address of the web opens in the browser; any other, such as "alipays://…", in
 * the app that knows it. `onFailure` may come late: whether another app has taken over shows only after a while.
 */
export function openUrl(address: string, onFailure: (error: Error) => void = () => {}): void {
  if (/^https?:/i.test(address)) {
    window.open(address, '_blank', 'noopener')
    return
  }
  if (/^(javascript|data|blob|file):/i.test(address)) {
    onFailure(new Error('open:fail address refused'))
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
