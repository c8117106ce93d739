import createQrCode from 'qrcode-generator'

export interface QrCodeOptions {
  foreground?: string
  background?: string
  /** Between the code and the edge of its ground. */
  padding?: number
  radius?: number
  /** Stands under the code. */
  caption?: string
  captionColor?: string
  captionSize?: number
}

// As everybody else writes them; the library's own default has no Chinese.
createQrCode.stringToBytes = (text) => [...new TextEncoder().encode(text)]

/** Draws a text as a code of this side length. False when that cannot be done: the caller then draws something else. */
export function drawQrCode(
  pen: CanvasRenderingContext2D,
  text: string,
  left: number,
  top: number,
  side: number,
  options: QrCodeOptions = {},
): boolean {
  if (!text || side <= 0) return false
  try {
    const code = createQrCode(0, 'M')
    code.addData(text)
    code.make()
    drawGround(pen, left, top, side, options)
    drawModules(pen, code, left, top, side, options.foreground)
    drawCaption(pen, left, top, side, options)
    return true
  } catch {
    return false
  }
}

function drawGround(
  pen: CanvasRenderingContext2D,
  left: number,
  top: number,
  side: number,
  { background = '#ffffff', padding = 6, radius = 8 }: QrCodeOptions,
): void {
  const whole = side + 2 * padding
  pen.fillStyle = background
  pen.beginPath()
  pen.roundRect(left - padding, top - padding, whole, whole, Math.min(radius, whole / 2))
  pen.fill()
}

/** Each edge is rounded to the canvas's own dots: rounded to the drawing's units, some squares would be twice as wide as others. */
function drawModules(
  pen: CanvasRenderingContext2D,
  code: ReturnType<typeof createQrCode>,
  left: number,
  top: number,
  side: number,
  foreground = '#2d2a26',
): void {
  const count = code.getModuleCount()
  const { a: scale, e, f } = pen.getTransform()
  const dot = (start: number, index: number) => Math.round(start + (scale * index * side) / count)
  const [x, y] = [e + scale * left, f + scale * top]
  pen.save()
  pen.resetTransform()
  pen.fillStyle = foreground
  for (let row = 0; row < count; row++) {
    for (let column = 0; column < count; column++) {
      if (!code.isDark(row, column)) continue
      const [from, above] = [dot(x, column), dot(y, row)]
      pen.fillRect(from, above, dot(x, column + 1) - from, dot(y, row + 1) - above)
    }
  }
  pen.restore()
}

function drawCaption(
  pen: CanvasRenderingContext2D,
  left: number,
  top: number,
  side: number,
  { padding = 6, caption, captionColor = '#9a8b73', captionSize = 10 }: QrCodeOptions,
): void {
  if (!caption) return
  pen.fillStyle = captionColor
  pen.font = `${captionSize}px sans-serif`
  pen.textAlign = 'center'
  pen.fillText(caption, left + side / 2, top + side + padding + captionSize + 4)
  pen.textAlign = 'left'
}
