import type { MiddlewareHandler } from 'hono'
import { bodyLimit } from 'hono/body-limit'
import { Refusal } from './answers'

/** The largest bodies in MB, by the beginning of their path; all others are JSON. */
const sizes = { '/upload/video': 500, '/upload/': 60, '/dev/rtc/takes/': 50, '/': 1 }

const limits = Object.entries(sizes).map(([path, megabytes]) => ({
  path,
  check: bodyLimit({
    maxSize: megabytes * 2 ** 20,
    onError() {
      throw new Refusal(`内容太大，最多 ${megabytes} MB`, 413, 413)
    },
  }),
}))

/** Refuses what is too large before it is read. */
export const limitBody: MiddlewareHandler = (c, next) =>
  limits.find(({ path }) => c.req.path.replace('/api/v1', '').startsWith(path))!.check(c, next)
