const echoTime = 15_000

/** One's own comment is shown at once, and comes back through the chat group: each one sent hides one copy that comes soon. */
export function createPendingEchoes() {
  let pending: { text: string; until: number }[] = []

  function drop(echo: (typeof pending)[number] | undefined): boolean {
    const before = pending
    pending = pending.filter((other) => other !== echo && other.until > Date.now())
    return !!echo && before.includes(echo)
  }

  return {
    /** Returns what takes it back, and says whether it was still waited for. */
    registerEcho(text: string): () => boolean {
      const echo = { text, until: Date.now() + echoTime }
      pending.push(echo)
      return () => drop(echo)
    },
    /** Whether this copy was waited for. */
    takeEcho(text: string): boolean {
      const echo = pending.find((one) => one.text === text && one.until > Date.now())
      return drop(echo)
    },
  }
}
