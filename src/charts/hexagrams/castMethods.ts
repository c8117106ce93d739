/** One of the ways in which a tool raises its hexagram. */
export interface CastMethod<Key extends string = string> {
  key: Key
  label: string
  /** The lines that explain it. */
  notes: readonly string[]
}

export const findMethod = (methods: readonly CastMethod[], wanted: unknown) =>
  methods.find(({ key }) => key === wanted)

export const labelsByKey = <Key extends string>(choices: readonly { key: Key; label: string }[]) =>
  Object.fromEntries(choices.map(({ key, label }) => [key, label])) as Record<Key, string>
