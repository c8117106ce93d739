import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readTexts } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { servePieces } from '@server/base/servePieces'
import { Hono } from 'hono'

const files = keep(() => new Map<string, { file: File; url: string }>())

/** By the address that its upload has answered; the same path at another host is not ours. */
export function findUpload(url: string): File | undefined {
  const upload = files.records.get(url.split('/api/v1/uploads/')[1])
  return upload?.url === url ? upload.file : undefined
}

/**
 * The pictures that somebody sends with their words. Others' browsers will fetch them, so they must have been uploaded
 * here; `name` is what the refusal calls them.
 */
export function readPictures(value: unknown, name: string, most: number): string[] {
  const pictures = readTexts(value)
  if (pictures.length > most || !pictures.every((url) => findUpload(url)?.type.startsWith('image/')))
    throw new Refusal(`${name}有误，请重新上传`)
  return pictures
}

export const routes = new Hono()

routes.post('/upload/:kind{image|video|file}', async (c) => {
  needUser(c)
  const { file } = await c.req.parseBody()
  if (!(file instanceof File)) throw new Refusal('请选择文件')
  const kind = c.req.param('kind')
  if (kind !== 'file' && !file.type.startsWith(`${kind}/`)) throw new Refusal('文件格式不支持')
  const id = crypto.randomUUID()
  const url = new URL(`/api/v1/uploads/${id}`, c.req.url).href
  files.records.set(id, { file, url })
  return c.json(success({ url }))
})

routes.get('/uploads/:id', async (c) => {
  const file = files.records.get(c.req.param('id'))?.file
  if (!file) throw new Refusal('文件不存在', 404, 404)
  c.header('Content-Security-Policy', 'sandbox') // a stored page must not act as the app
  c.header('X-Content-Type-Options', 'nosniff')
  return servePieces(c, new Uint8Array(await file.arrayBuffer()), file.type)
})
