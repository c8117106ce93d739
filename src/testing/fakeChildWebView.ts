import { onTestFinished } from 'vitest'
import type { ChildWebViewOptions } from '@/platform/childWebView/childWebView'
import { setChildWebViewOpener } from '@/platform/childWebView/openChildWebView'

/** Takes the place of the web view for one test, which plays its documents. */
export function fakeChildWebView() {
  let host: ChildWebViewOptions
  const view = {
    url: '',
    isShown: false,
    /** What has been run in its documents. */
    scripts: [] as string[],
    arrive(url: string) {
      view.url = url
      host.onLoading?.()
      host.onLoaded()
    },
    send: (url: string) => host.intercept?.(url),
    fail: () => host.onError(),
    /** The listeners of the view that is open now, to be called late. */
    getListeners: () => host,
  }
  setChildWebViewOpener((options) => {
    host = options
    view.url = options.url
    return {
      getUrl: () => view.url,
      evaluate: (script) => void view.scripts.push(script),
      canGoBack: () => false,
      goBack() {},
      show: () => Object.assign(view, { isShown: true }),
      draw: () => Promise.reject(new Error('draw:fail')),
      close: () => Object.assign(view, { url: '', isShown: false }),
    }
  })
  onTestFinished(() => setChildWebViewOpener(undefined))
  return view
}
