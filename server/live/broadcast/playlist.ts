import type { Segment } from './broadcasts'

/** Of at least one segment. */
export function writePlaylist(segments: Segment[], isOver: boolean): string {
  const lines = [
    '#EXTM3U',
    '#EXT-X-VERSION:7',
    `#EXT-X-TARGETDURATION:${Math.max(1, ...segments.map(({ seconds }) => Math.round(seconds)))}`,
    `#EXT-X-MEDIA-SEQUENCE:${segments[0].number}`,
    `#EXT-X-DISCONTINUITY-SEQUENCE:${segments[0].take.number}`,
  ]
  for (const [index, { number, take, seconds }] of segments.entries()) {
    if (take !== segments[index - 1]?.take)
      lines.push(...(index ? ['#EXT-X-DISCONTINUITY'] : []), `#EXT-X-MAP:URI="heads/${take.number}"`)
    lines.push(`#EXTINF:${seconds.toFixed(3)},`, `segments/${number}`)
  }
  return [...lines, ...(isOver ? ['#EXT-X-ENDLIST'] : []), ''].join('\n')
}
