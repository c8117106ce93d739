/** Steers the video element of this id, which names its page in `data-page-id`. */
export interface VideoControl {
  id: string
  pageId: number
  /** Fetches a film that has failed anew. */
  play(): void
  pause(): void
  /** Throws while there is no such element. */
  seek(seconds: number): void
  setRate(rate: number): void
  enterFullScreen(): void
  leaveFullScreen(): void
}

/** An iPhone has full screen only for films, under a name of its own. */
type Film = HTMLVideoElement & { webkitEnterFullscreen?(): void }
type Orientation = ScreenOrientation & { lock?(way: string): Promise<void> }

const findFilm = (id: string) => document.getElementById(id) as Film | null

/** Browsers refuse much of this unless a tap has asked for it; the element's own buttons remain. */
const ignoreRefusal = () => {}

export function createVideoControl(id: string, pageId: number): VideoControl {
  return {
    id,
    pageId,
    play() {
      const film = findFilm(id)
      if (film?.error) film.load()
      film?.play().catch(ignoreRefusal)
    },
    pause: () => findFilm(id)?.pause(),
    seek(seconds) {
      const film = findFilm(id)
      if (!film) throw new Error('video:fail not found')
      film.currentTime = seconds
    },
    setRate(rate) {
      const film = findFilm(id)
      if (film) film.playbackRate = rate
    },
    enterFullScreen() {
      const film = findFilm(id)
      if (!film?.requestFullscreen) return film?.webkitEnterFullscreen?.()
      film
        .requestFullscreen()
        .then(() => (screen.orientation as Orientation).lock?.('landscape'))
        .catch(ignoreRefusal)
    },
    leaveFullScreen() {
      if (document.fullscreenElement?.id === id) document.exitFullscreen().catch(ignoreRefusal)
    },
  }
}

/** The control of the element that really stands in the document under this id. */
export function findVideoControl(id: string): VideoControl | undefined {
  const film = findFilm(id)
  return film ? createVideoControl(film.id, Number(film.dataset.pageId)) : undefined
}
