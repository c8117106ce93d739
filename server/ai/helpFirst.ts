import { success } from '@server/base/answers'
import { readBody, readText } from '@server/base/readBody'
import type { MiddlewareHandler } from 'hono'
import { findFirstHelp } from '@/content/chat/firstHelp'

/**
 * Stands before a call that answers a free question, and before all that it checks, counts or charges: whoever speaks of
 * dying, or asks what only a doctor may decide, is told where help is. A real server must do the same.
 *
 *     routes.use('/classic/ask', helpFirst('question', (answer) => ({ answer })))
 */
export const helpFirst =
  (field: string, toReply: (answer: string) => object): MiddlewareHandler =>
  async (c, next) => {
    const help = findFirstHelp(readText((await readBody(c))[field]))
    return help ? c.json(success(toReply(help))) : next()
  }
