import type { QizhengBody, QizhengChart } from '@/charts/qizheng/qizhengChart'
import { black, green, grey, ink, red, wuxingColors } from './colors'
import { locatePeriods, measureMansions, spreadLabels } from './layout'
import { pointAt, type WheelPen } from './wheelPen'

type WheelLayer = (pen: WheelPen, chart: QizhengChart, highlightYear?: number) => void

/** From the outside in: periods, spirits, degrees, bodies, mansions, houses, branches. */
export const ringLayers: WheelLayer[] = [
  drawFrame,
  drawPeriods,
  drawSpirits,
  drawMansions,
  drawLifeAndBody,
  drawBodies,
  drawHouses,
]

function drawFrame(pen: WheelPen, { palaces, ming }: QizhengChart) {
  pen.circle(396, black(0.45), 1.5)
  for (const radius of [376, 288, 272, 242, 212, 166, 120]) pen.circle(radius, black(0.2))
  for (const { zhi, lonStart } of palaces) {
    if (zhi === ming.zhi) pen.band(lonStart, lonStart + 30, [120, 272], 'rgba(21,128,61,0.05)')
    pen.spoke(lonStart, [120, 374], black(0.5), 1.2)
  }
}

function drawPeriods(pen: WheelPen, chart: QizhengChart, highlightYear = Number.NaN) {
  const locate = locatePeriods(chart)
  for (const period of chart.daxian) {
    const { startYear, endYear, years, startAge } = period
    const after = (passed: number) => locate(period, passed / years)
    pen.spoke(after(0), [376, 396], black(0.6), 1.5)
    pen.radial(startYear, after(0), 416, { size: 14, weight: 700 })
    for (let year = 0; year < years; year++) {
      if (year > 0) pen.spoke(after(year), [376, 396], black(0.18))
      if (years <= 12 || year % 2 === 0)
        pen.radial(startAge + year, after(year + 0.5), 386, { size: 9, color: grey })
    }
    if (startYear <= highlightYear && highlightYear <= endYear)
      pen.spoke(after(highlightYear - startYear + 0.5), [272, 396], red, 1.8)
  }
}

function drawSpirits(pen: WheelPen, { palaces }: QizhengChart) {
  for (const { lonStart, shensha } of palaces) {
    for (const [i, name] of shensha.slice(0, 8).entries()) {
      const lon = lonStart + 4.4 + 7.1 * (i % 4)
      pen.stacked(name.slice(0, 3), lon, i < 4 ? 364 : 328, 14.5, { size: 13.5, color: green, weight: 700 })
    }
  }
}

function drawMansions(pen: WheelPen, { mansionBoundaries }: QizhengChart) {
  for (const { start, width, name, wuxing } of measureMansions(mansionBoundaries)) {
    const middle = start + width / 2
    pen.spoke(start, [272, 288], black(0.55), 1.5)
    for (let degree = 2; degree <= width; degree += 2) pen.spoke(start + degree, [282, 288], black(0.16))
    if (width > 6) pen.radial(Math.round(width), middle, 279, { size: 9, color: grey })
    pen.spoke(start, [212, 242], black(0.3))
    pen.text(name, pointAt(middle, 227), { size: 17, color: wuxingColors[wuxing], weight: 700 })
  }
}

function drawLifeAndBody(pen: WheelPen, { ming, shen }: QizhengChart) {
  pen.spoke(ming.lon, [120, 288], red, 1.6, [5, 3])
  pen.spoke(shen.lon, [120, 288], red, 1.6, [2, 3])
  for (const [i, lon] of spreadLabels([ming.lon, shen.lon], 3).entries())
    pen.text('命身'[i], pointAt(lon, 297), { size: 12.5, color: red, weight: 700 })
}

function drawBodies(pen: WheelPen, { bodies }: QizhengChart) {
  const labels = spreadLabels(
    bodies.map(({ lon }) => lon),
    8,
  )
  for (const [i, body] of bodies.entries()) {
    const color = wuxingColors[body.wuxing] ?? '#475569'
    const [x, y] = pointAt(labels[i], 258)
    // In a crowd a name may be pushed into the next palace: the tick shows where the body stands.
    pen.spoke(body.lon, [272, 284], color, 2)
    pen.line(pointAt(body.lon, 272), pointAt(labels[i], 273), `${color}66`)
    pen.text(body.shortName, [x, y], { size: 19, color, weight: 800 })
    drawMarks(pen, body, x, y)
  }
}

function drawMarks(pen: WheelPen, { huayao, motion, dignity }: QizhengBody, x: number, y: number) {
  if (huayao) pen.text(huayao.slice(-1), [x + 14, y - 10], { size: 10.5, color: red, weight: 600 })
  if (['逆', '留', '伏'].includes(motion)) pen.text(motion, [x - 14, y - 10], { size: 10.5, color: red })
  if (dignity === '平') return
  const [sign, color] = dignity === '庙' ? ['+', green] : ['-', red]
  pen.text(sign, [x + 13, y + 13], { size: 11, color, weight: 700 })
}

function drawHouses(pen: WheelPen, { palaces, ming }: QizhengChart) {
  const aside = { size: 12.5, color: grey }
  for (const { zhi, lonStart, house, changSheng, gua, lord } of palaces) {
    const color = zhi === ming.zhi ? green : ink
    pen.stacked(house.slice(0, 2), lonStart + 19.5, 200, 19, { size: 17, color, weight: 700 })
    pen.stacked(changSheng.slice(0, 2), lonStart + 8, 200, 14, aside)
    pen.stacked(zhi, lonStart + 20, 153, 0, { size: 19, color, weight: 700 })
    pen.stacked(gua + lord.replace(/^太/, '').charAt(0), lonStart + 8.5, 154, 14, aside)
  }
}
