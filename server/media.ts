import { readFileSync } from 'node:fs'
import { Hono } from 'hono'
import { Refusal } from './answers'
import { drawBanner, isBanner } from './catalogue/banner'
import { paintLandscape } from './catalogue/landscape'
import { drawStillLife, isThing } from './catalogue/stillLife'
import playlist from './media/film.m3u8?raw'

/** Pictures and the one film of the catalogue. */
export const media = new Hono()

const pictures = new Map<string, (name: string) => string | false>([
  ['landscapes', paintLandscape],
  ['goods', (name) => isThing(name) && drawStillLife(name)],
  ['banners', (name) => isBanner(name) && drawBanner(name)],
])

media.get('/pictures/:kind/:file{.+.svg}', (c) => {
  const name = c.req.param('file').slice(0, -'.svg'.length)
  const picture = pictures.get(c.req.param('kind'))?.(name)
  if (!picture) throw new Refusal('图片不存在', 404, 404)
  return c.body(picture, 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=86400' })
})

/** Twelve seconds of a painted river, as a file and as a stream. */
export const filmUrl = '/api/v1/media/film.mp4'
export const streamUrl = '/api/v1/media/film.m3u8'

media.get('/media/film.m3u8', (c) =>
  c.body(playlist, 200, { 'Content-Type': 'application/vnd.apple.mpegurl' }),
)

media.get('/media/film.mp4', (c) => {
  const film = readFileSync(`${import.meta.dirname}/media/film.mp4`)
  const headers = { 'Content-Type': 'video/mp4', 'Accept-Ranges': 'bytes' }
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(c.req.header('Range') ?? '') ?? []
  if (!from) return c.body(film, 200, headers)
  const part = film.subarray(Number(from), to ? Number(to) + 1 : undefined)
  if (!part.length) return c.body(null, 416, { 'Content-Range': `bytes */${film.length}` })
  const range = `bytes ${from}-${Number(from) + part.length - 1}/${film.length}`
  return c.body(part, 206, { ...headers, 'Content-Range': range })
})
