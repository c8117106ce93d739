import { modulo } from '@/charts/calendar/stemsBranches'
import type { QizhengChart, QizhengPeriod } from '@/charts/qizheng/qizhengChart'

/** The side of the wheel's box in pixels. */
export const measureBox = (windowWidth: number) =>
  Math.min(340, Math.max(260, Math.floor((windowWidth * 670) / 750)))

/**
 * Where labels stand that must keep `least` degrees apart: each at its own longitude, or as little beyond it as need
 * be. They are laid out from the widest empty stretch on, so that a crowd around 0° is kept apart like any other.
 */
export function spreadLabels(longitudes: number[], least: number): number[] {
  const sorted = longitudes.map((lon, index) => ({ lon, index })).sort((a, b) => a.lon - b.lon)
  const gaps = sorted.map(({ lon }, i) => modulo(lon - sorted.at(i - 1)!.lon, 360))
  const first = gaps.indexOf(Math.max(...gaps))
  const round = [
    ...sorted.slice(first),
    ...sorted.slice(0, first).map((one) => ({ ...one, lon: one.lon + 360 })),
  ]
  const labels: number[] = []
  let previous = Number.NEGATIVE_INFINITY
  for (const { lon, index } of round) {
    previous = Math.max(lon, previous + least)
    labels[index] = previous % 360
  }
  return labels
}

/** Gives the longitude at which a fraction of a period has passed. Periods run round the wheel in either direction. */
export function locatePeriods({ palaces, daxian }: Pick<QizhengChart, 'palaces' | 'daxian'>) {
  const startOf = ({ palaceZhi }: QizhengPeriod) =>
    palaces.find(({ zhi }) => zhi === palaceZhi)?.lonStart ?? 0
  const isClockwise = daxian.length > 1 && modulo(startOf(daxian[1]) - startOf(daxian[0]), 360) !== 30
  return (period: QizhengPeriod, fraction: number) =>
    startOf(period) + 30 * (isClockwise ? 1 - fraction : fraction)
}

export const measureMansions = (mansions: QizhengChart['mansionBoundaries']) =>
  mansions.map((mansion, i) => ({
    ...mansion,
    width: modulo(mansions[(i + 1) % mansions.length].start - mansion.start, 360),
  }))
