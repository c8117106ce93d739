import { modulo } from '@/charts/calendar/stemsBranches'
import { oppositeMountain, twentyFourMountains } from '@/charts/xuankong/flyingStars'

// All angles are degrees, clockwise from north.

export const wrapDegrees = (degrees: number) => modulo(degrees, 360)

/** From -180 to 180: the shorter way from one heading to another. */
export const shorterTurn = (from: number, to: number) => wrapDegrees(to - from + 180) - 180

/** To a tenth of a degree; what would become 360 is north again. */
export const roundHeading = (heading: number) => (Math.round(wrapDegrees(heading) * 10) % 3600) / 10

/** The middle of a mountain, which reaches 7.5° to either side. */
export const mountainAngle = (mountain: number) => wrapDegrees(15 * (mountain - 1))

/** What a house that looks this way faces and sits on. */
export function headingToMountains(heading: number) {
  const facingIdx = (Math.round(wrapDegrees(heading) / 15) + 1) % 24
  const sittingIdx = oppositeMountain(facingIdx)
  const [facing, sitting] = [twentyFourMountains[facingIdx], twentyFourMountains[sittingIdx]]
  return {
    facingIdx,
    sittingIdx,
    facing,
    sitting,
    label: `坐${sitting}向${facing}`,
    deg: roundHeading(heading),
  }
}

const directionNames = ['正北', '东北', '正东', '东南', '正南', '西南', '正西', '西北']

export const eightDirectionName = (heading: number) =>
  directionNames[Math.round(wrapDegrees(heading) / 45) % 8]
