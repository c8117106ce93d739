/** Faces of coins, true for "字" (a yang line). Without a secure source the ordinary one draws. */
export function drawCoinFaces(count: number): boolean[] {
  try {
    return [...crypto.getRandomValues(new Uint8Array(count))].map((byte) => byte % 2 === 0)
  } catch {
    return Array.from({ length: count }, () => Math.random() > 0.5)
  }
}

/** A whole number from 1 to `last`. */
export function randomFrom(last: number): number {
  try {
    return (crypto.getRandomValues(new Uint32Array(1))[0] % last) + 1
  } catch {
    return Math.floor(Math.random() * last) + 1
  }
}
