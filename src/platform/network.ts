import { createEvent } from './events'

export type NetworkType = 'wifi' | 'cellular' | 'unknown' | 'none'

/** Only some browsers tell how they are connected; the others say "unknown" while they are. */
export function getNetworkType(): NetworkType {
  if (!navigator.onLine) return 'none'
  const { type } = (navigator as { connection?: { type?: string } }).connection ?? {}
  if (type === 'wifi' || type === 'ethernet') return 'wifi'
  return type === 'cellular' ? 'cellular' : 'unknown'
}

export const networkChanged = createEvent<NetworkType>()

for (const name of ['online', 'offline']) addEventListener(name, () => networkChanged.emit(getNetworkType()))
