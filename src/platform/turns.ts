/** What must happen in its order: each call begins when the one before has ended, whichever way. */
export function createTurns() {
  let last: Promise<unknown> = Promise.resolve()

  return {
    take<Answer>(call: () => Promise<Answer> | Answer): Promise<Answer> {
      const answer = last.then(call)
      last = answer.catch(() => {})
      return answer
    },
    /** For a read that must see what has been sent so far, without holding up what is sent next. */
    settled: () => last,
  }
}

export type Turns = ReturnType<typeof createTurns>
