/** An element that plays one track at a time, in the document or outside it. A picture plays without sound. */
export function createTrackPlayer(kind: 'audio' | 'video') {
  const element = Object.assign(document.createElement('video'), {
    muted: kind === 'video',
    playsInline: true,
  })
  let shown: MediaStreamTrack | undefined

  function play(track: MediaStreamTrack | undefined): void {
    if (track !== shown) element.srcObject = track ? new MediaStream([track]) : null
    shown = track
    if (track && element.paused) element.play().catch(() => {}) // overtaken by the next track
  }

  return {
    element,
    play,
    showIn: (viewId: string): void => document.getElementById(viewId)?.replaceChildren(element),
    remove(): void {
      play(undefined)
      element.remove()
    },
  }
}

export type TrackPlayer = ReturnType<typeof createTrackPlayer>
