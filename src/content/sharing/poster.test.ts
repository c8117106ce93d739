import jsQR from 'jsqr'
import { expect, test } from 'vitest'
import { drawQrCode } from '@/ui/drawQrCode'
import { wrapText } from './posterPen'

/** A pen that knows filled rectangles only, on a sheet of 300 by 300 dots. */
function createPen(scale = 1) {
  const pixels = new Uint8ClampedArray(300 * 300 * 4).fill(255)
  let zoom = scale
  const pen = {
    fillStyle: '',
    fillRect(left: number, top: number, width: number, height: number) {
      for (let y = top * zoom; y < (top + height) * zoom; y++)
        for (let x = left * zoom; x < (left + width) * zoom; x++)
          pixels.set([0, 0, 0], (Math.round(y) * 300 + Math.round(x)) * 4)
    },
    getTransform: () => ({ a: zoom, e: 0, f: 0 }),
    save() {},
    resetTransform() {
      zoom = 1
    },
    restore() {
      zoom = scale
    },
    beginPath() {},
    roundRect() {},
    fill() {},
    // One unit for a Latin letter, two for a Chinese character
    measureText: (text: string) => ({
      width: [...text].reduce((sum, char) => sum + (char > '\xff' ? 2 : 1), 0),
    }),
  }
  return { pen: pen as never as CanvasRenderingContext2D, pixels }
}

test.each([
  ['https://a.cn/h5/courses/1?ref=7', 1],
  ['一灯照见千年', 1],
  ['x'.repeat(400), 1],
  ['https://a.cn/h5/courses/1?ref='.padEnd(230, 'a0b1c2'), 4], // its squares are little wider than one unit of the drawing
])('%s can be read from its code, drawn at a scale of %i', (text, scale) => {
  const { pen, pixels } = createPen(scale)
  expect(drawQrCode(pen, text, 20 / scale, 30 / scale, 251 / scale)).toBe(true)
  expect(jsQR(pixels, 300, 300)?.data).toBe(text)
})

test('what cannot be a code is left to the caller', () => {
  const { pen } = createPen()
  expect([
    drawQrCode(pen, '', 0, 0, 100),
    drawQrCode(pen, 'x', 0, 0, 0),
    drawQrCode(pen, 'x'.repeat(9000), 0, 0, 99),
  ]).toEqual([false, false, false])
})

test.each([
  ['子曰学而时习之', 6, undefined, '子曰学 而时习 之'],
  ['子曰学而时习之', 6, 2, '子曰学 而时…'],
  ['子曰\n学而', 8, undefined, '子曰 学而'],
  ['子曰《学而》', 6, undefined, '子曰 《学 而》'],
  ['重音在“闻”', 8, undefined, '重音在 “闻”'],
  ['学而时，习之', 6, undefined, '学而 时，习 之'],
])('%s in lines of %i', (text, width, lines, wrapped) => {
  expect(wrapText(createPen().pen, text, width, lines).join(' ')).toBe(wrapped)
})
