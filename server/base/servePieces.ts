import type { Context } from 'hono'
import { Refusal } from './answers'

/** Answers with a film or a recording. Players ask for pieces of it, and cannot seek without an answer to that. */
export function servePieces(c: Context, file: Uint8Array<ArrayBuffer>, type: string): Response {
  const headers = { 'Content-Type': type, 'Accept-Ranges': 'bytes' }
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(c.req.header('Range') ?? '') ?? []
  if (!from) return c.body(file, 200, headers)
  const first = Number(from)
  const last = Math.min(Number(to || Infinity), file.length - 1)
  if (first > last) throw new Refusal('没有这一段', 416, 416)
  return c.body(file.subarray(first, last + 1), 206, {
    ...headers,
    'Content-Range': `bytes ${first}-${last}/${file.length}`,
  })
}
