import { onScopeDispose, watch } from 'vue'

/**
 * Has the browser fetch a film ahead, so that its player need not wait for the network. An element that is never shown
 * or played does it: unlike a request of ours it may ask any host, and takes only as much as the connection warrants.
 * While `url` is empty, what has been fetched is kept.
 */
export function usePreload(url: () => string | undefined): void {
  const loader = Object.assign(document.createElement('video'), { preload: 'auto', muted: true })
  watch(url, (next) => {
    if (next && next !== loader.getAttribute('src')) loader.setAttribute('src', next)
  })
  onScopeDispose(() => {
    loader.removeAttribute('src')
    loader.load()
  })
}
