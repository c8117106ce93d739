import { afterEach, expect, test, vi } from 'vitest'
import { drawCanvasWhenReady } from './canvas'

vi.mock('./song/loadSong', () => ({ loadSong: async () => {} }))
afterEach(() => vi.useRealTimers())

test.each([
  ['the font is there', 'loaded', 0, ['loaded']],
  ['it comes once it is needed', 'unloaded', 300, ['unloaded', 'loaded']],
  ['it takes too long', 'unloaded', 60_000, ['unloaded']],
])('a canvas ends in the best font to be had: %s', async (_, status, delay, drawnWith) => {
  vi.useFakeTimers()
  const face = { status }
  const ready = new Promise((come) => setTimeout(come, delay)).then(() =>
    Object.assign(face, { status: 'loaded' }),
  )
  Object.defineProperty(document, 'fonts', { value: Object.assign([face], { ready }), configurable: true })
  const canvas = { getContext: () => ({ scale() {} }) } as unknown as HTMLCanvasElement
  const drawn: string[] = []

  const done = drawCanvasWhenReady(canvas, { width: 10, height: 10 }, () => void drawn.push(face.status))
  await vi.advanceTimersByTimeAsync(6000)
  await done
  expect(drawn).toEqual(drawnWith)
})
