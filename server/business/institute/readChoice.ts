import { Refusal } from '@server/base/answers'

/** One of a few words. `name` is what the refusal calls it. */
export function readChoice<const Choice extends string>(
  value: unknown,
  choices: readonly Choice[],
  name: string,
): Choice {
  const choice = choices.find((one) => one === value)
  if (!choice) throw new Refusal(`请选择${name}`)
  return choice
}
