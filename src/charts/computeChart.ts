import { path } from '@/core/server/path'
import { postJsonSilent } from '@/core/server/requestClient'

/**
 * Has the server cast a chart. A refusal whose message begins with "参数" is about the input, so that there is nothing
 * to retry.
 */
export const computeChart = <T = unknown>(tool: string, parameters: object) =>
  postJsonSilent<T>(path`/paipan/engine/${tool}`, parameters)
