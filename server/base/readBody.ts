import type { Context } from 'hono'
import { Refusal } from './answers'

/** No article is longer. What works on a text may take long for each of its characters. */
const longestText = 50_000

function checkField(name: string, value: unknown): unknown {
  // Whoever turned a value with such a field into a text or a number would fail.
  if (name === 'toString' || name === 'valueOf') throw new Refusal('请求内容不正确')
  if (typeof value === 'string' && value.length > longestText)
    throw new Refusal(`文字太长，最多 ${longestText} 字`)
  return value
}

/** The JSON that was sent; undefined when there is none. */
export async function readJson(c: Context): Promise<unknown> {
  try {
    return JSON.parse(await c.req.text(), checkField)
  } catch (error) {
    if (error instanceof Refusal) throw error
    return undefined
  }
}

/** The JSON record that was sent; an empty one when there is none. Its fields may still be anything. */
export async function readBody(c: Context): Promise<Record<string, unknown>> {
  const body = await readJson(c)
  return typeof body === 'object' && body !== null && !Array.isArray(body) ? { ...body } : {}
}

export const readText = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''

/** A text that must be there and not be too long. `name` is what the refusal calls it. */
export function readWords(value: unknown, name: string, longest: number): string {
  const text = readText(value)
  if (!text) throw new Refusal(`请填写${name}`)
  if (text.length > longest) throw new Refusal(`${name}最多 ${longest} 字`)
  return text
}

/** A text that may be missing, but not be too long. */
export const readOptional = (value: unknown, name: string, longest: number): string =>
  readText(value) && readWords(value, name, longest)

/** A whole number between the two, or undefined. */
export function readWhole(value: unknown, least: number, most: number): number | undefined {
  const text = readText(value)
  const number = text ? Number(text) : Number.NaN // nothing is not 0
  return Number.isInteger(number) && number >= least && number <= most ? number : undefined
}

/** The texts of a list, such as the addresses of pictures; none of anything else. */
export const readTexts = (value: unknown): string[] =>
  Array.isArray(value) ? value.map(readText).filter(Boolean) : []

/** The key under which a call that moves something of worth is done only once. */
export function needRequestId({ requestId }: Record<string, unknown>): string {
  if (!/^[\w-]{8,64}$/.test(readText(requestId))) throw new Refusal('缺少请求编号')
  return readText(requestId)
}
