import { Refusal } from '@server/base/answers'
import { readOptional } from '@server/base/readBody'

/** Empty, a web address or a path of our own: never a script. */
export function readAddress(value: unknown, name: string): string {
  const address = readOptional(value, name, 500)
  if (address && !/^(https?:\/\/|\/(?![/\\]))/i.test(address))
    throw new Refusal(`${name}须以 https:// 或 / 开头`)
  return address
}
