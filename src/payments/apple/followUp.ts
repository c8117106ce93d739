/** It has failed when it throws or answers false. Without a message, a later step makes up for it. */
type Step = [run: () => unknown, message?: string]

/**
 * What is left to do once the buyer has what they paid for. A step that fails ends it, and its message is told with the
 * success: only a change of the buyer is thrown.
 */
export async function followUp(assertBuyer: () => void, steps: Step[]) {
  for (const [run, followUpMessage] of steps) {
    const isDone = await Promise.resolve()
      .then(run)
      .then(
        (answer) => answer !== false,
        () => false,
      )
    assertBuyer()
    if (!isDone && followUpMessage) return { followUpPending: true, followUpMessage }
  }
  return { followUpPending: false, followUpMessage: '' }
}
