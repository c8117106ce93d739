import { readFile } from 'node:fs/promises'
import { readWhole } from '@server/base/readBody'
import { servePieces } from '@server/base/servePieces'
import { Hono } from 'hono'
import stream from './films/river.m3u8?raw'

/** Eight seconds of a moon that rises over a river. It plays wherever a thing has no film of its own. */
export const filmAddress = '/api/v1/films/moonrise.mp4'
/** What seeded rooms show, over and over: a plum branch, a kettle, a leaf of a book. */
export const sampleStream = (name: 'plum' | 'kettle' | 'leaf' | 'river') => `/api/v1/films/${name}.m3u8`
/** What every other live room shows: a river between hills. */
export const streamAddress = sampleStream('river')

/** The same river for as long as a live has lasted. */
export const recordingAddress = (seconds: number) => `${streamAddress}?seconds=${Math.round(seconds)}`

const roundSeconds = 12

/** The playlist with its pieces repeated until they fill the time. */
function repeatStream(seconds: number): string {
  const [start, end] = [stream.indexOf('#EXTINF'), stream.indexOf('#EXT-X-ENDLIST')]
  const rounds = Array(Math.ceil(seconds / roundSeconds)).fill(stream.slice(start, end))
  return stream.slice(0, start) + rounds.join('#EXT-X-DISCONTINUITY\n') + stream.slice(end)
}

export const routes = new Hono()

const readFilm = (name: string) => readFile(new URL(`./films/${name}`, import.meta.url))
const asPlaylist = { 'Content-Type': 'application/vnd.apple.mpegurl' }

routes.get('/films/:list{(plum|kettle|leaf)\\.m3u8}', async (c) =>
  c.body(String(await readFilm(c.req.param('list'))), 200, asPlaylist),
)

routes.get('/films/river.m3u8', (c) => {
  const seconds = readWhole(c.req.query('seconds'), 1, 86_400) ?? roundSeconds
  return c.body(repeatStream(seconds), 200, asPlaylist)
})

routes.get('/films/:name{(moonrise|river|plum|kettle|leaf)\\.mp4}', async (c) => {
  const film = await readFilm(c.req.param('name'))
  return servePieces(c, film, 'video/mp4')
})
