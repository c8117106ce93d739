import { loadSong } from './song/loadSong'

/** Loads a picture so that a canvas that holds it can still be exported. */
export async function loadCanvasImage(address: string): Promise<HTMLImageElement> {
  const image = new Image()
  image.crossOrigin = 'anonymous'
  image.src = address
  await image.decode()
  return image
}

/** Gives the canvas its size in CSS pixels, sharp on this screen, and a pen that draws in them. */
export function prepareCanvas(
  canvas: HTMLCanvasElement,
  width: number,
  height: number,
  ratio = devicePixelRatio,
): CanvasRenderingContext2D {
  canvas.width = Math.round(width * ratio)
  canvas.height = Math.round(height * ratio)
  const pen = canvas.getContext('2d')
  if (!pen) throw new Error('canvas:fail')
  pen.scale(ratio, ratio)
  return pen
}

export const exportCanvas = (canvas: HTMLCanvasElement): Promise<Blob> =>
  new Promise((resolve, reject) =>
    canvas.toBlob((file) => (file ? resolve(file) : reject(new Error('canvas:fail')))),
  )

const fontPatience = 5000

/** A poster in the device's own type is better than none. */
const waitBriefly = (font: Promise<unknown> | undefined) =>
  Promise.race([font, new Promise((resolve) => setTimeout(resolve, fontPatience))])

const countLoadedFonts = () => [...(document.fonts ?? [])].filter(({ status }) => status === 'loaded').length

/**
 * Text on a canvas keeps the font that was there when it was drawn, and only drawing it tells the browser which font
 * files it needs. So `draw` is called once more when such files have come. Passes on what `draw` rejects.
 */
export async function drawCanvasWhenReady(
  canvas: HTMLCanvasElement | null,
  { width, height, ratio }: { width: number; height: number; ratio?: number },
  draw: (pen: CanvasRenderingContext2D) => void | Promise<void>,
): Promise<HTMLCanvasElement> {
  if (!canvas) throw new Error('canvas:fail not found')
  await waitBriefly(loadSong())
  const loaded = countLoadedFonts()
  await draw(prepareCanvas(canvas, width, height, ratio))
  await waitBriefly(document.fonts?.ready)
  if (countLoadedFonts() > loaded) await draw(prepareCanvas(canvas, width, height, ratio))
  return canvas
}
