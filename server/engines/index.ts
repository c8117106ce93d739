import { chuanren } from './chuanren'
import { daliuren } from './daliuren'
import { feigong } from './feigong'
import { qimen } from './qimen'
import { shanxiang } from './shanxiang'
import { yinpan } from './yinpan'
import { yinpanMingli } from './yinpanMingli'

/** Casts a chart from the parameters of a request. The same parameters give the same chart, always. */
export type Engine = (body: Record<string, unknown>) => unknown

/** One line for each tool, under its key. */
export const engines: Record<string, Engine> = {
  chuanren,
  daliuren,
  feigong,
  qimen,
  shanxiang,
  yinpan,
  'yinpan-mingli': (body) => yinpanMingli(body, new Date().getFullYear()),
}
