import { type Ref, watch } from 'vue'

const isPlaylist = (url: string) => /\.m3u8([?#]|$)/i.test(url)

/**
 * Gives a video element its film or its HLS stream, and returns what takes it away again. What browsers play of HLS by
 * themselves fails on running streams, so a library plays it wherever it can; it is fetched with the first stream.
 */
export function playStream(video: HTMLVideoElement, url: string, onFailure: () => void): () => void {
  let isStopped = false
  let player: { destroy(): void } | undefined
  const fail = () => isStopped || onFailure()

  async function attachLibrary() {
    const { default: Hls } = await import('hls.js/light')
    if (isStopped) return
    if (!Hls.isSupported()) return video.setAttribute('src', url)
    const hls = new Hls({ liveSyncDurationCount: 2, backBufferLength: 30, maxMaxBufferLength: 30 })
    player = hls
    hls.on(Hls.Events.ERROR, (_, { fatal }) => fatal && fail())
    hls.loadSource(url)
    hls.attachMedia(video)
  }

  video.addEventListener('error', fail)
  if (isPlaylist(url) && 'MediaSource' in window) attachLibrary().catch(fail)
  else video.setAttribute('src', url)

  return () => {
    isStopped = true
    video.removeEventListener('error', fail)
    player?.destroy()
    video.removeAttribute('src')
    video.load() // lets go of the connection
  }
}

/** Keeps a component's video element on this address, for as long as both are there. */
export function useStream(
  video: Readonly<Ref<HTMLVideoElement | null>>,
  address: () => string,
  onFailure: () => void,
): void {
  watch(
    [video, address],
    ([element, url], _, onCleanup) => {
      if (element && url) onCleanup(playStream(element, url, onFailure))
    },
    { flush: 'post' },
  )
}
