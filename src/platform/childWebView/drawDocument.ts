import { exportCanvas, loadCanvasImage, prepareCanvas } from '@/platform/canvas'

/** Draws what is in sight of a document whose styles and pictures are all inline. */
export async function drawDocument({
  document: shown,
  innerWidth,
  innerHeight,
  scrollY,
}: Window): Promise<Blob> {
  const copy = shown.documentElement.cloneNode(true) as HTMLElement
  for (const script of copy.querySelectorAll('script')) script.remove()
  copy.style.cssText += `min-height: ${innerHeight + scrollY}px; margin-top: ${-scrollY}px`
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" width="${innerWidth}" height="${innerHeight}"><foreignObject width="100%" height="100%">${new XMLSerializer().serializeToString(copy)}</foreignObject></svg>`
  const picture = await loadCanvasImage(`data:image/svg+xml,${encodeURIComponent(drawing)}`)
  const canvas = document.createElement('canvas')
  prepareCanvas(canvas, innerWidth, innerHeight, Math.max(2, devicePixelRatio)).drawImage(picture, 0, 0)
  return exportCanvas(canvas)
}
