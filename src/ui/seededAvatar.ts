/** Stands for the picture of somebody who has none. It names no host, and `SmartAvatar` draws it. */
export const seededAvatarUrl = (seed: string | number): string =>
  `data:,avatar?seed=${encodeURIComponent(seed)}`

/** The server gives a generated cartoon face to everyone without a picture. */
export const isPlaceholderAvatar = (address: string): boolean =>
  /^data:,avatar|dicebear|avataaars/i.test(address)
