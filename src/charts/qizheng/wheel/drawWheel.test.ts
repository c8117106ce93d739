import { castQizheng } from '@server/charts/engines/qizheng/castQizheng'
import { expect, test } from 'vitest'
import { drawWheel } from './drawWheel'
import { createWheelPen, pointAt } from './wheelPen'

/** A canvas that only remembers what it was asked to do. */
function recordCanvas() {
  const calls: [name: string | symbol, ...values: unknown[]][] = []
  const canvas = new Proxy({} as CanvasRenderingContext2D, {
    get:
      (_, name) =>
      (...values: unknown[]) =>
        calls.push([name, ...values]),
  })
  const list = (name: string) => calls.filter(([called]) => called === name).map(([, ...values]) => values)
  return { canvas, list }
}

// The first period runs from 2006 to 2015 through 巳, backwards from 180° to 150°.
const chart = castQizheng({
  ...{ year: 1992, month: 8, day: 16, hour: 10, minute: 30 },
  ...{ gender: '男', longitude: 116.4, latitude: 39.9 },
})

test.each([
  { year: 2005, longitudes: [] },
  { year: 2006, longitudes: [178.5] },
  { year: 2015, longitudes: [151.5] },
])('the year $year is marked at $longitudes', async ({ year, longitudes }) => {
  async function listLineEnds(highlightYear?: number) {
    const { canvas, list } = recordCanvas()
    await drawWheel(canvas, 800, chart, highlightYear)
    return list('lineTo')
  }
  const natal = new Set((await listLineEnds()).map(String))
  const added = (await listLineEnds(year)).filter((end) => !natal.has(String(end)))
  expect(added).toEqual(longitudes.map((lon) => pointAt(lon, 396).map((value) => expect.closeTo(value))))
})

test.each([0, 90, 180, 270, 330])('a name at %i° reads downwards or to the right', (lon) => {
  const { canvas, list } = recordCanvas()
  createWheelPen(canvas).stacked('兄弟', lon, 200, 19, { size: 17 })
  const written = list('fillText') as [character: string, x: number, y: number][]
  written.sort(([, x1, y1], [, x2, y2]) => x1 + y1 - (x2 + y2))
  expect(written.map(([character]) => character).join('')).toBe('兄弟')
})
