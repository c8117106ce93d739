import { type PagedResult, RequestError, withoutNulls } from './apiAnswer'
import { isRecord } from './isRecord'

/** A field that is null in `blank` may be so; one that `blank` does not name is optional, and null reads as missing. */
function complete(sent: unknown, blank: unknown): unknown {
  if (Array.isArray(blank)) return completeList(sent, blank[0])
  if (isRecord(blank)) return completeRecord(isRecord(sent) ? sent : {}, blank)
  if (blank === null) return sent ?? null
  const isKnown = sent !== '' && ['string', 'number', 'boolean'].includes(typeof sent)
  if (!isKnown) return blank
  if (typeof blank === 'number') return Number.isFinite(Number(sent)) ? Number(sent) : blank
  return typeof blank === 'string' ? String(sent) : sent === true
}

const completeList = (sent: unknown, blank: unknown) =>
  (Array.isArray(sent) ? sent : [])
    .filter((item) => (isRecord(blank) ? isRecord(item) : item != null))
    .map((item) => (blank === undefined ? item : complete(item, blank)))

const completeRecord = (sent: Record<string, unknown>, blank: Record<string, unknown>) => ({
  ...Object(withoutNulls(sent)),
  ...Object.fromEntries(Object.entries(blank).map(([name, value]) => [name, complete(sent[name], value)])),
})

/**
 * Turns what the server has sent into whole records, whatever is missing, null or of another kind. `blank` says what
 * stands in its place; the one item of a list there says what all are like:
 *
 *     const toOrder = recordReader<Order>({ id: '', total: 0, paidAt: null, items: [{ title: '', count: 1 }] })
 */
export const recordReader =
  <Whole extends object>(blank: Whole) =>
  (sent: unknown) =>
    complete(sent, blank) as Whole

const tellsSomething = (answer: unknown): answer is object =>
  isRecord(answer) && Object.keys(answer).length > 0

/**
 * For a call that asks for one thing. No answer says that the server knows no such thing; an empty one, or a list, says
 * nothing at all, and would be drawn as a thing without a name or a price.
 */
export function needRecord(answer: unknown): object {
  if (tellsSomething(answer)) return answer
  throw new RequestError('数据暂时无法读取，请稍后重试', answer ? undefined : 404)
}

/** For a change whose result is shown or gone on with. Without one, nobody knows what has come of it. */
export function needResult(answer: unknown): object {
  if (tellsSomething(answer)) return answer
  throw new RequestError('暂未收到结果，请稍后核对或重试')
}

export async function readPage<Item>(
  answer: Promise<PagedResult>,
  toItem: (sent: unknown) => Item,
): Promise<PagedResult<Item>> {
  const page = await answer
  return { ...page, items: page.items.map(toItem) }
}
