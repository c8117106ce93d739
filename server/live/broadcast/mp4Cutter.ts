/** A film's head, which a player needs first, or a stretch of it that begins with a key frame. */
export type Cut = { head: Buffer } | { segment: Buffer; seconds: number }

/** Adds up the lengths of the samples of the fragment's first track. */
function secondsOf(fragment: Buffer, head: Buffer): number {
  const [mdhd, trun] = [head.indexOf('mdhd'), fragment.indexOf('trun')]
  const flags = fragment.readUInt32BE(trun + 4)
  const sizeOf = (fields: number[]) => 4 * fields.filter((field) => flags & field).length
  const [first, step] = [trun + 12 + sizeOf([0x1, 0x4]), sizeOf([0x100, 0x200, 0x400, 0x800])]
  let ticks = 0
  for (let sample = 0; step && sample < fragment.readUInt32BE(trun + 8); sample++)
    ticks += fragment.readUInt32BE(first + sample * step)
  return ticks / head.readUInt32BE(mdhd + (head[mdhd + 4] ? 24 : 16))
}

/** Takes a fragmented MP4 in pieces of any length, and gives what has become complete with each. Throws on anything else. */
export function createMp4Cutter(): (piece: Uint8Array) => Cut[] {
  let held = Buffer.alloc(0)
  /** Where the next box begins. */
  let offset = 0
  let head: Buffer | undefined

  return (piece) => {
    const cuts: Cut[] = []
    held = Buffer.concat([held, piece])
    while (offset + 8 <= held.length) {
      const [size, type] = [held.readUInt32BE(offset), held.toString('latin1', offset + 4, offset + 8)]
      if (size < 8 || (!head && !['ftyp', 'moov'].includes(type))) throw new Error(`Unexpected box ${type}`)
      if (offset + size > held.length) break
      offset += size
      if (type !== 'moov' && type !== 'mdat') continue
      const part = held.subarray(0, offset)
      cuts.push(head ? { segment: part, seconds: secondsOf(part, head) } : { head: part })
      head ??= part
      held = held.subarray(offset)
      offset = 0
    }
    return cuts
  }
}
