type CompassEvent = DeviceOrientationEvent & { webkitCompassHeading?: number }
type Askable = { requestPermission?: () => Promise<'granted' | 'denied'> }

/** An `alpha` that is not absolute counts from wherever the phone lay at first; an iPhone that is not sure says -1. */
function readHeading({ webkitCompassHeading, absolute, alpha }: CompassEvent): number | undefined {
  const heading = webkitCompassHeading ?? (absolute && alpha !== null ? 360 - alpha : Number.NaN)
  return Number.isFinite(heading) && heading >= 0 ? heading : undefined
}

/**
 * Tells the heading in degrees clockwise from north until the returned function is called; a device without a compass
 * tells nothing. Some phones ask the person first, and refuse without asking unless this is called within a tap.
 */
export function watchCompass(onHeading: (degrees: number) => void, onRefusal: () => void): () => void {
  const name = 'ondeviceorientationabsolute' in window ? 'deviceorientationabsolute' : 'deviceorientation'
  let isWatching = true

  function onTurn(event: Event): void {
    const heading = readHeading(event as CompassEvent)
    if (heading !== undefined) onHeading((heading + (screen.orientation?.angle ?? 0)) % 360)
  }

  const asked = (globalThis.DeviceOrientationEvent as Askable | undefined)?.requestPermission?.()
  void Promise.resolve(asked ?? 'granted')
    .catch(() => 'denied')
    .then((answer) => {
      if (!isWatching) return
      if (answer === 'granted') addEventListener(name, onTurn)
      else onRefusal()
    })

  return () => {
    isWatching = false
    removeEventListener(name, onTurn)
  }
}
