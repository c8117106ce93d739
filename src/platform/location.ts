export interface Position {
  /** Degrees in WGS-84. */
  latitude: number
  longitude: number
  /** In metres. */
  accuracy: number
}

/** Rejects with a text that holds "permission denied" when the person says no, else with ":fail" or "timeout". */
export function getLocation(): Promise<Position> {
  return new Promise((resolve, reject) => {
    if (!navigator.geolocation) return reject(new Error('location:fail unavailable'))
    navigator.geolocation.getCurrentPosition(
      ({ coords: { latitude, longitude, accuracy } }) => resolve({ latitude, longitude, accuracy }),
      ({ code }) =>
        reject(new Error(`location:fail ${{ 1: 'permission denied', 3: 'timeout' }[code] ?? 'unavailable'}`)),
      { timeout: 10_000, enableHighAccuracy: true, maximumAge: 60_000 },
    )
  })
}
