/** A record that says how long it had left when it was read, with the moment at which that is over. */
export type WithEnd<T> = T & { end: number }

export const withEnd = <T extends { endOffsetMs: number }>(record: T): WithEnd<T> => ({
  ...record,
  end: Date.now() + record.endOffsetMs,
})
