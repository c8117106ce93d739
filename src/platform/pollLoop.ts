/** Answers true until the loop that gave it is stopped. */
export type IsValid = () => boolean

/**
 * Runs a task again and again, never twice at a time. Each pause begins when a run has ended, and a run that fails is
 * followed by the next as any other.
 */
export function createPollLoop(task: (isValid: IsValid) => unknown, getPause: () => number) {
  let isActive = false
  let isDisposed = false
  let isRunning = false
  let mustRerun = false
  let generation = 0
  let timer: ReturnType<typeof setTimeout> | undefined

  function capture(): IsValid {
    const mine = generation
    return () => isActive && mine === generation
  }

  function pause() {
    clearTimeout(timer)
    timer = setTimeout(tick, getPause())
  }

  async function tick(): Promise<void> {
    if (!isActive) return
    clearTimeout(timer)
    mustRerun = isRunning
    if (isRunning) return
    isRunning = true
    try {
      await task(capture())
    } catch {}
    isRunning = false
    if (mustRerun) void tick()
    else if (isActive) pause()
  }

  function stop() {
    isActive = false
    mustRerun = false
    generation++
    clearTimeout(timer)
  }

  return {
    start({ atOnce = true } = {}): void {
      if (isActive || isDisposed) return
      isActive = true
      generation++
      if (atOnce) void tick()
      else pause()
    },
    /** Runs now, or once more right after the run that is under way. */
    refresh: (): void => void tick(),
    /** A run that is under way goes on to its end, but is no longer valid. */
    stop,
    dispose(): void {
      stop()
      isDisposed = true
    },
    capture,
    isActive: () => isActive,
  }
}

export type PollLoop = ReturnType<typeof createPollLoop>
