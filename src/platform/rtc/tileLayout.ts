/** In parts of the whole picture. */
export interface Tile {
  left: number
  top: number
  width: number
  height: number
}

/** The host's place, then each guest's. With guests the host has the upper half, and they share the lower in two columns. */
export function layOutTiles(guests: number): Tile[] {
  const columns = Math.min(guests, 2)
  const [width, height] = [1 / columns, 0.5 / Math.ceil(guests / 2)]
  return [
    { left: 0, top: 0, width: 1, height: guests ? 0.5 : 1 },
    ...Array.from({ length: guests }, (_, index) => ({
      left: (index % columns) * width,
      top: 0.5 + Math.floor(index / columns) * height,
      width,
      height,
    })),
  ]
}
