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

export function exportCanvas(
  canvas: HTMLCanvasElement,
  type: 'image/png' | 'image/jpeg' = 'image/png',
  quality = 0.92,
): Promise<Blob> {
  return new Promise((resolve, reject) =>
    canvas.toBlob((file) => (file ? resolve(file) : reject(new Error('canvas:fail'))), type, quality),
  )
}

/** Draws once the fonts are there: text that is drawn earlier keeps the wrong one. Passes on what `draw` rejects. */
export async function drawCanvasWhenReady(
  canvas: HTMLCanvasElement | null,
  { width, height, ratio }: { width: number; height: number; ratio?: number },
  draw: (pen: CanvasRenderingContext2D) => void | Promise<void>,
): Promise<HTMLCanvasElement> {
  if (!canvas) throw new Error('canvas:fail not found')
  await document.fonts?.ready
  await draw(prepareCanvas(canvas, width, height, ratio))
  return canvas
}
