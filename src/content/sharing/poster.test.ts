import jsQR from 'jsqr'
import { expect, test } from 'vitest'
import { drawQrCode } from '@/ui/drawQrCode'
import { wrapText } from './posterPen'

/** A pen that knows filled rectangles only, on a sheet of 300 by 300. */
function createPen() {
  const pixels = new Uint8ClampedArray(300 * 300 * 4).fill(255)
  const pen = {
    fillStyle: '',
    fillRect(left: number, top: number, width: number, height: number) {
      for (let y = top; y < top + height; y++)
        for (let x = left; x < left + width; x++) pixels.set([0, 0, 0], (y * 300 + x) * 4)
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

test.each(['https://a.cn/h5/courses/1?ref=7', '一灯照见千年', 'x'.repeat(400)])(
  '%s can be read from its code',
  (text) => {
    const { pen, pixels } = createPen()
    expect(drawQrCode(pen, text, 20, 30, 251)).toBe(true)
    expect(jsQR(pixels, 300, 300)?.data).toBe(text)
  },
)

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
