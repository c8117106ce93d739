import { Refusal } from '@server/base/answers'

/** `what` begins the refusal, such as "图片". */
export function needAtMost<T extends { length: number }>(
  given: T,
  most: number,
  what: string,
  unit: string,
): T {
  if (given.length > most) throw new Refusal(`${what}最多 ${most} ${unit}`)
  return given
}
