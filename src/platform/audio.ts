import { createEvent } from './events'

const silence = 'data:audio/wav;base64,UklGRiQAAABXQVZFZm10IBAAAAABAAEAQB8AAEAfAAABAAgAZGF0YQAAAAA='

/** Whatever is heard: a player of ours, or a film that is not muted. */
const begun = createEvent<EventTarget | null>()
document.addEventListener(
  'playing',
  ({ target }) => (target as HTMLMediaElement).muted || begun.emit(target),
  true,
)

/** One sound after the other, and none beside another one that has begun since. `destroy` it with the page. */
export function createAudioPlayer() {
  const element = new Audio()
  const started = createEvent()
  const ended = createEvent()
  const failed = createEvent<Error>()
  const interrupted = createEvent()
  const progressed = createEvent<{ position: number; duration: number }>()
  let isOpen = true

  const fail = (reason?: unknown) => {
    // Another source or a pause ends a play that has not begun: that is no failure.
    if (isOpen && element.src && (reason as Error)?.name !== 'AbortError')
      failed.emit(new Error('audio:fail'))
  }
  element.addEventListener('playing', () => {
    started.emit()
    begun.emit(element)
  })
  const stopListening = begun.on((other) => {
    if (other === element) return
    element.pause()
    interrupted.emit()
  })
  element.addEventListener('ended', () => ended.emit())
  element.addEventListener('error', () => fail())
  element.addEventListener('timeupdate', () =>
    progressed.emit({ position: element.currentTime, duration: element.duration || 0 }),
  )

  return {
    started,
    ended,
    failed,
    /** Something else is heard now. */
    interrupted,
    progressed,
    /**
     * Browsers let a sound begin only with a tap. Call this within the tap when the sound itself is still to be
     * fetched: the player may then begin later.
     */
    unlock(): void {
      if (element.src) return
      element.src = silence
      element.play().catch(() => {})
    },
    play(source?: string): void {
      if (source !== undefined && source !== element.src) element.src = source
      element.play().catch(fail)
    },
    pause: () => element.pause(),
    /** Goes back to the beginning and raises nothing. */
    stop(): void {
      element.pause()
      if (element.src) element.currentTime = 0
    },
    seek(seconds: number): void {
      element.currentTime = seconds
    },
    setRate(rate: number): void {
      element.playbackRate = rate
    },
    isPlaying: () => !element.paused,
    destroy(): void {
      isOpen = false
      stopListening()
      element.pause()
      element.removeAttribute('src')
      element.load()
    },
  }
}
