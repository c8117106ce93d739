import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { keep } from '@server/base/records'
import { servePieces } from '@server/base/servePieces'
import { Hono } from 'hono'

const files = keep(() => new Map<string, File>())

/** By the address that its upload has answered. */
export const findUpload = (url: string) => files.records.get(url.split('/api/v1/uploads/')[1])

export const routes = new Hono()

routes.post('/upload/:kind{image|video|file}', async (c) => {
  needUser(c)
  const { file } = await c.req.parseBody()
  if (!(file instanceof File)) throw new Refusal('请选择文件')
  const kind = c.req.param('kind')
  if (kind !== 'file' && !file.type.startsWith(`${kind}/`)) throw new Refusal('文件格式不支持')
  const id = crypto.randomUUID()
  files.records.set(id, file)
  return c.json(success({ url: new URL(`/api/v1/uploads/${id}`, c.req.url).href }))
})

routes.get('/uploads/:id', async (c) => {
  const file = files.records.get(c.req.param('id'))
  if (!file) throw new Refusal('文件不存在', 404, 404)
  c.header('Content-Security-Policy', 'sandbox') // a stored page must not act as the app
  c.header('X-Content-Type-Options', 'nosniff')
  return servePieces(c, new Uint8Array(await file.arrayBuffer()), file.type)
})
