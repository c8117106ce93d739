const isMissingEndpoint = (error: unknown) =>
  error instanceof Error && /\b404\b|cannot get/i.test(error.message)

/** Spares a failing server the viewers' polling: 1, 2, 4, 8 and then 10 seconds, or 15 when it lacks the call. */
export function createWatchContextBackoff() {
  let contextAvailable = false
  let nextAttemptAt = 0
  let failureCount = 0

  return {
    /** Whether the last try was answered. */
    isAvailable: () => contextAvailable,

    /** Undefined when it fails, and while it is too early to try. */
    async attempt<Answer>(ask: () => Promise<Answer>): Promise<Answer | undefined> {
      if (Date.now() < nextAttemptAt) return undefined
      try {
        const answer = await ask()
        contextAvailable = true
        nextAttemptAt = failureCount = 0
        return answer
      } catch (error) {
        contextAvailable = false
        failureCount = Math.min(5, failureCount + 1)
        const wait = isMissingEndpoint(error) ? 15_000 : Math.min(10_000, 1000 * 2 ** (failureCount - 1))
        nextAttemptAt = Date.now() + wait
        return undefined
      }
    },
  }
}
