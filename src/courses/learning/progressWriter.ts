import {
  isBetween,
  isResourceVersion,
  isValidProgressSnapshot,
  type ProgressSave,
  type ProgressSnapshot,
  type ServerProgressState,
} from './progressSnapshot'

export interface WriterOptions {
  chapterId: string
  source: ServerProgressState
  /** The lesson is still the one that is shown, to the same person. */
  isCurrent(): boolean
  /** Access to the course is confirmed. */
  canWrite(): boolean
  write(body: ProgressSave): Promise<unknown>
  read(): Promise<ServerProgressState>
  observed(snapshot: ProgressSnapshot): void
  resourceChanged(): void
}

export interface LessonProgressWriter {
  /** Resolves true only when the server has confirmed this very save; never rejects. */
  save(seconds: number, progress: number): Promise<boolean>
  /** False once it is stopped, and from the start for a lesson that came without a valid version or snapshot. */
  isAlive(): boolean
  stop(): void
}

interface Save {
  seconds: number
  progress: number
  tell(isConfirmed: boolean): void
}

/**
 * Saves the progress of one lesson by compare-and-set. One save is on its way at a time, and only the newest waits behind
 * it. After a reply that does not confirm its save, nothing is written until the server's snapshot has been read back;
 * when that fails too, the next save begins with it.
 */
export function createLessonProgressWriter(options: WriterOptions): LessonProgressWriter {
  const { chapterId, source } = options
  const { resourceVersion } = source
  /** What is known to be on the server; undefined while that is in doubt. */
  let base = isValidProgressSnapshot(source.progressSnapshot) ? source.progressSnapshot : undefined
  let isStopped = !base || !isResourceVersion(resourceVersion)
  let isDraining = false
  let pending: Save | undefined

  const isCurrent = () => !isStopped && options.isCurrent()
  const mayWrite = () => isCurrent() && options.canWrite()

  function replacePending(save?: Save) {
    pending?.tell(false)
    pending = save
  }

  function adopt(snapshot: ProgressSnapshot) {
    base = snapshot
    options.observed(snapshot)
  }

  function confirms(reply: unknown, sent: ProgressSave, before: ProgressSnapshot): reply is ProgressSnapshot {
    const echo = Object(reply)
    return (
      isValidProgressSnapshot(reply) &&
      echo.success === true &&
      echo.chapterId === chapterId &&
      reply.resourceVersion === resourceVersion &&
      reply.revision === sent.expectedRevision + 1 &&
      isBetween(reply.positionSeconds, 0, sent.positionSeconds) &&
      reply.progress === sent.progress &&
      (reply.completed || !(before.completed || sent.progress === 100))
    )
  }

  async function send({ seconds, progress }: Save, before: ProgressSnapshot): Promise<boolean> {
    const body = { resourceVersion, expectedRevision: before.revision, positionSeconds: seconds, progress }
    const reply = await options.write(body).catch(() => undefined)
    base = undefined
    if (!isCurrent() || !confirms(reply, body, before)) return false
    adopt(reply)
    return true
  }

  async function readBack() {
    const answer = await options.read().catch(() => undefined)
    if (!answer || !isCurrent()) return
    if (answer.resourceVersion !== resourceVersion) {
      stop()
      options.resourceChanged()
    } else if (isValidProgressSnapshot(answer.progressSnapshot)) adopt(answer.progressSnapshot)
  }

  async function drain() {
    isDraining = true
    if (!base) await readBack()
    while (pending && base && mayWrite()) {
      const save = pending
      pending = undefined
      save.tell(await send(save, base))
      if (base || !isCurrent()) continue
      replacePending() // it was meant to follow the save that has failed
      await readBack()
    }
    isDraining = false
    replacePending()
  }

  function stop() {
    isStopped = true
    replacePending()
  }

  return {
    async save(seconds, progress) {
      if (!mayWrite() || !isBetween(seconds, 0) || !isBetween(progress, 0, 100)) return false
      return new Promise((tell) => {
        replacePending({ seconds, progress, tell })
        if (!isDraining) void drain()
      })
    },
    isAlive: () => !isStopped,
    stop,
  }
}
