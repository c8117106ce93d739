import { Refusal } from '@server/base/answers'
import { Hono } from 'hono'
import { drawBanner, isBanner } from './banner'
import { paintLandscape } from './landscape'
import { drawStillLife, isThing } from './stillLife'

/** Pictures of the catalogue, drawn when they are asked for. */
export const routes = new Hono()

const painters = new Map<string, (name: string) => string | false>([
  ['landscapes', paintLandscape],
  ['goods', (name) => isThing(name) && drawStillLife(name)],
  ['banners', (name) => isBanner(name) && drawBanner(name)],
])

routes.get('/pictures/:kind/:file{.+\\.svg}', (c) => {
  const name = c.req.param('file').slice(0, -'.svg'.length)
  const picture = painters.get(c.req.param('kind'))?.(name)
  if (!picture) throw new Refusal('图片不存在', 404, 404)
  return c.body(picture, 200, { 'Content-Type': 'image/svg+xml', 'Cache-Control': 'max-age=86400' })
})
