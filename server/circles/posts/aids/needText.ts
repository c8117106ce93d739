import { needUser } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { readBody, readText } from '@server/base/readBody'
import type { Context } from 'hono'

/** The text that an aid is to work on. Visitors get no help. */
export async function needText(c: Context, field: string): Promise<string> {
  needUser(c)
  const text = readText((await readBody(c))[field])
  if (!text) throw new Refusal('请先输入内容')
  return text
}
