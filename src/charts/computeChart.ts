import { RequestError } from '@/core/server/apiAnswer'
import { path } from '@/core/server/path'
import { postJsonSilent } from '@/core/server/requestClient'

/**
 * Has the server cast a chart. A refusal whose message begins with "参数" is about the input, so that there is nothing
 * to retry.
 */
export async function computeChart<T = unknown>(tool: string, parameters: object): Promise<T> {
  const chart = await postJsonSilent<T>(path`/paipan/engine/${tool}`, parameters)
  if (!Array.isArray(chart) && !Object.keys(Object(chart)).length)
    throw new RequestError('没有得到结果，请稍后重试')
  return chart
}
