import { readFile } from 'node:fs/promises'
import { Refusal } from '@server/base/answers'
import { Hono } from 'hono'
import stream from './films/river.m3u8?raw'

/** Eight seconds of a moon that rises over a river. It plays wherever the catalogue has a film. */
export const filmAddress = '/api/v1/films/moonrise.mp4'
/** What live rooms show: a river between hills, over and over. */
export const streamAddress = '/api/v1/films/river.m3u8'

export const routes = new Hono()

routes.get('/films/river.m3u8', (c) =>
  c.body(stream, 200, { 'Content-Type': 'application/vnd.apple.mpegurl' }),
)

routes.get('/films/:name{(moonrise|river)\\.mp4}', async (c) => {
  const film = await readFile(new URL(`./films/${c.req.param('name')}`, import.meta.url))
  const headers = { 'Content-Type': 'video/mp4', 'Accept-Ranges': 'bytes' }
  // Players ask for pieces, and cannot seek without an answer to that.
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(c.req.header('Range') ?? '') ?? []
  if (!from) return c.body(film, 200, headers)
  const first = Number(from)
  const last = Math.min(Number(to || Infinity), film.length - 1)
  if (first > last) throw new Refusal('没有这一段', 416, 416)
  return c.body(film.subarray(first, last + 1), 206, {
    ...headers,
    'Content-Range': `bytes ${first}-${last}/${film.length}`,
  })
})
