type CompassEvent = DeviceOrientationEvent & { webkitCompassHeading?: number }
type Askable = { requestPermission?: () => Promise<'granted' | 'denied'> }

/** A device without a compass raises no event at all. */
const patience = 3000

/**
 * Tells the heading in degrees clockwise from north until the returned function is called. Call it within a tap: some
 * phones ask the person first.
 */
export function watchCompass(
  onHeading: (degrees: number) => void,
  onFailure: (error: Error) => void,
): () => void {
  const name = 'ondeviceorientationabsolute' in window ? 'deviceorientationabsolute' : 'deviceorientation'
  let isWatching = true
  let timer: ReturnType<typeof setTimeout> | undefined

  function onTurn(event: Event): void {
    const { webkitCompassHeading, absolute, alpha } = event as CompassEvent
    const heading = webkitCompassHeading ?? (absolute && alpha !== null ? 360 - alpha : undefined)
    if (heading === undefined) return
    clearTimeout(timer)
    onHeading((heading + (screen.orientation?.angle ?? 0)) % 360)
  }
  function stop(): void {
    isWatching = false
    clearTimeout(timer)
    removeEventListener(name, onTurn)
  }
  function fail(reason: string): void {
    if (!isWatching) return
    stop()
    onFailure(new Error(`compass:fail ${reason}`))
  }

  const ask = (globalThis.DeviceOrientationEvent as Askable | undefined)?.requestPermission
  void (ask ? ask().catch(() => 'denied') : Promise.resolve('granted')).then((answer) => {
    if (!isWatching) return
    if (answer !== 'granted') return fail('permission denied')
    addEventListener(name, onTurn)
    timer = setTimeout(() => fail('unavailable'), patience)
  })
  return stop
}
