/** The ornaments of all that is earned, as path data: the page and the canvas draw the same lines. */

const lobes = Array.from({ length: 9 }, (_, index) => {
  const angle = ((index + 0.5) * Math.PI) / 4
  return `${(42 * Math.sin(angle)).toFixed(2)} ${(-42 * Math.cos(angle)).toFixed(2)}`
})

/** A mirror of eight lobes around 0 0, 100 across. */
export const medalOutline = `M${lobes.join('A19 19 0 0 1 ')}Z`

/** Seven ridges, 300 wide and 70 high; each is fainter than the one above it. */
export const ridges = Array.from(
  { length: 7 },
  (_, ridge) =>
    `M0 ${34 + ridge * 5}C56 ${-14 + ridge * 8} 88 ${12 + ridge * 5} 138 ${24 + ridge * 4}S222 ${ridge * 7} 300 ${20 + ridge * 7}`,
)

/** The fret in the top left corner of a frame, 40 square. The frame's sides go on from 40 0 and 0 40. */
export const cornerFret = 'M40 0H18V27H9V18H27V9H18M0 40V18H9M9 18V0H0V9H18'

/** The metal of a medal for a place, counted from 1. */
export const metalOfPlace = (place: number) => (['gold', 'silver', 'bronze'] as const)[place - 1] ?? 'plain'
