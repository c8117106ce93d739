import { describeInMansion, describeInPalace, describeRoles, nameBuild } from '@/charts/qizheng/chartTexts'
import type { QizhengChart } from '@/charts/qizheng/qizhengChart'
import { mapInSteps } from '@/core/page/inSteps'
import { wait } from '@/core/page/wait'
import { green, grey } from './colors'
import { ringLayers } from './drawRings'
import { centre, createWheelPen, type Type, type WheelPen, wheelSide } from './wheelPen'

/** The rings are drawn this much smaller, so that the years around them stay clear of the edge and the corners. */
const ringScale = 0.92

/** Draws the chart on an empty square canvas of `side` pixels. Its many sizes of type take too long for one go. */
export async function drawWheel(
  canvas: CanvasRenderingContext2D,
  side: number,
  chart: QizhengChart,
  highlightYear?: number,
): Promise<void> {
  const pen = createWheelPen(canvas)
  canvas.scale(side / wheelSide, side / wheelSide)
  drawCorners(pen, chart)
  canvas.translate(centre * (1 - ringScale), centre * (1 - ringScale))
  canvas.scale(ringScale, ringScale)
  await wait(0)
  await mapInSteps([...ringLayers, drawCentre], (drawLayer) => drawLayer(pen, chart, highlightYear))
}

function drawCentre(pen: WheelPen, { ming, enYongChouNan }: QizhengChart) {
  const type = { size: 21, weight: 800 }
  const degree = String(Math.max(1, Math.ceil(ming.mansionDeg)))
  for (const [i, word] of [ming.mansion, degree, '度'].entries()) pen.text(word, [385, 368 + 25 * i], type)
  for (const [i, word] of [...'立命'].entries())
    pen.text(word, [415, 380 + 25 * i], { ...type, color: green })
  pen.text(`${ming.zhi}宫 · ${ming.ci} · ${ming.lord}`, [centre, 456], { size: 12, color: grey })
  pen.text(describeRoles(enYongChouNan), [centre, 474], { size: 11, color: grey })
}

type CornerLine = [y: number, text: string, type?: Type]

function drawCorners(pen: WheelPen, chart: QizhengChart) {
  const { meta, ming, shen, tongxian, daxian, enYongChouNan: roles } = chart
  const left: CornerLine[] = [
    [20, '回归今宿', { size: 15, weight: 800 }],
    [40, `童限${tongxian.years}岁${tongxian.months}个月`],
    [58, `${daxian[0]?.startYear ?? ''}${meta.ganzhi[0]?.slice(0, 2) ?? ''}起运`],
    [742, nameBuild(chart), { size: 13.5, weight: 700 }],
    [760, meta.ganzhi.slice(0, 2).join(' ')],
    [778, meta.ganzhi.slice(2).join(' ')],
  ]
  const right: CornerLine[] = [
    [20, `安身 ${describeInMansion(shen)} ${describeInPalace(shen)}`],
    [38, `立命 ${describeInMansion(ming)} ${describeInPalace(ming)}`],
    [58, `度 ${describeRoles(roles)}`],
    [
      76,
      `宫 ${describeRoles({ en: roles.gongEn, yong: roles.gongYong, chou: roles.gongChou, nan: roles.gongNan })}`,
    ],
    [724, `${meta.dayNight} 真太阳时`, { size: 13.5, weight: 800 }],
    [742, `日出 ${meta.sunrise} 日落 ${meta.sunset}`],
    [760, `月出 ${meta.moonrise} 月落 ${meta.moonset}`],
    [778, `经度 ${meta.longitude.toFixed()}° 纬度 ${meta.latitude.toFixed()}°`],
  ]
  const note = { size: 12.5, color: grey }
  for (const [y, text, type = note] of left) pen.text(text, [8, y], type, 'left')
  for (const [y, text, type = note] of right) pen.text(text, [wheelSide - 8, y], type, 'right')
}
