import { readFile } from 'node:fs/promises'
import { servePieces } from '@server/base/servePieces'
import { Hono } from 'hono'
import stream from './films/river.m3u8?raw'

/** Eight seconds of a moon that rises over a river. It plays wherever a thing has no film of its own. */
export const filmAddress = '/api/v1/films/moonrise.mp4'
/** What live rooms show: a river between hills, over and over. */
export const streamAddress = '/api/v1/films/river.m3u8'

export const routes = new Hono()

routes.get('/films/river.m3u8', (c) =>
  c.body(stream, 200, { 'Content-Type': 'application/vnd.apple.mpegurl' }),
)

routes.get('/films/:name{(moonrise|river)\\.mp4}', async (c) => {
  const film = await readFile(new URL(`./films/${c.req.param('name')}`, import.meta.url))
  return servePieces(c, film, 'video/mp4')
})
