import { Refusal, success } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import {
  needOpenStation,
  needOwnStation,
  needOwnStationById,
  type Station,
} from '@server/business/partners/stations'
import { isActive } from '@server/business/partners/term'
import { type Context, Hono } from 'hono'
import { path } from '@/core/server/path'
import { firstUses, type Material, materials } from './firstMaterials'
import { drawCodePicture, drawPosterPicture } from './materialPictures'

export const routes = new Hono()

const uses = keep(firstUses)
addPersonalData('profile', 'materialUses', ownRecords(uses))

export const countUses = ({ userId }: Station, { id }: Material) =>
  uses.records.filter((use) => use.userId === userId && use.materialId === id).length

const linkOf = (c: Context, { code }: Station) =>
  new URL(c.req.url).origin + path`/h5/pages/index/index?ref=${code}`

const hasPicture = ({ type, art }: Material) => type === 'qrcode' || Boolean(art)

routes.get('/station/promotion/materials', (c) => {
  const station = needOwnStationById(c, c.req.query('stationId'))
  const describe = (material: Material) => {
    const { id, type, title, tags, write } = material
    const picture = path`/api/v1/station/promotion/pictures/${station.code}/${id}`
    return {
      id,
      type,
      title,
      tags,
      content: write ? `${write(station.name)}\n${linkOf(c, station)}` : '',
      // The code of a station that is not in service would bring it nobody.
      imageUrl: hasPicture(material) && isActive(station) ? new URL(picture, c.req.url).href : '',
      usageCount: countUses(station, material),
    }
  }
  return c.json(success(materials.map(describe)))
})

routes.post('/station/promotion/materials/:id/use', (c) => {
  const { userId } = needOwnStation(c)
  const material = materials.find(({ id }) => id === c.req.param('id'))
  if (!material) throw new Refusal('素材不存在', 404, 404)
  uses.records.push({ userId, materialId: material.id })
  return c.json(success())
})

routes.get('/station/promotion/pictures/:code/:id', (c) => {
  const station = needOpenStation(c.req.param('code'))
  const material = materials.filter(hasPicture).find(({ id }) => id === c.req.param('id'))
  if (!material) throw new Refusal('图片不存在', 404, 404)
  const link = linkOf(c, station)
  const picture = material.art ? drawPosterPicture(material.art, station.name, link) : drawCodePicture(link)
  return c.body(picture, 200, { 'Content-Type': 'image/svg+xml' })
})
