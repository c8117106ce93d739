import { reactive } from 'vue'
import { isLessonCompleted, type PlayerContent } from '@/courses/learning/playerContent'
import type { LessonProgressWriter } from '@/courses/learning/progressWriter'
import type { VideoControl } from '@/platform/videoControl'
import type { FilmState } from './film'
import {
  isOvertaken,
  readPlaybackResume,
  resolveResumeStart,
  resumeIdentity,
  writePlaybackResume,
} from './playbackResume'
import { createResumeSeek } from './resumeSeek'
import type { SeekProbe } from './seekProbe'
import { createUserSeek, type SeekStep } from './userSeek'

export interface PlaybackOptions {
  /** Follows what the writer has had confirmed. */
  content: PlayerContent
  video: VideoControl
  writer: LessonProgressWriter
  probe: SeekProbe
  /** It waits for a tap, in place of playing by itself. */
  startsPaused?: boolean
  isCurrent(): boolean
  canWrite(): boolean
  /** The film has ended, and that has been saved where it can be. */
  onFinished(): void
}

const recordInterval = 1000
const saveInterval = 10_000
const completionRetryInterval = 5000

export type Playback = ReturnType<typeof createPlayback>

/** One opening of one film: takes its events, and decides when the device and the server are told the place. */
export function createPlayback({
  content,
  video,
  writer,
  probe,
  startsPaused = false,
  isCurrent,
  canWrite,
  onFinished,
}: PlaybackOptions) {
  const identity = resumeIdentity()
  const record = readPlaybackResume(identity, content)
  const newest = record && !isOvertaken(record, content) ? record : undefined
  const start = resolveResumeStart(newest, content.currentProgress, content.duration)
  const film = reactive<FilmState>({
    position: start,
    duration: content.duration,
    isPlaying: false,
    hasStarted: false,
    hasFailed: false,
  })
  const seek = createUserSeek(film, video, probe)
  const resume = createResumeSeek(start, film, (seconds) => video.seek(seconds))

  let hasEnded = false
  /** On this device, now or when it was last open. The server may not have heard of it. */
  let wasWatched = record?.completed === true
  let recordedAt = 0
  let savedAt = 0
  let retry: ReturnType<typeof setTimeout> | undefined

  const owesCompletion = () => wasWatched && !isLessonCompleted(content)
  const isPlaceSure = () => isCurrent() && film.hasStarted && !seek.isPending() && !resume.isPending()

  function writeResumeRecord(isForced: boolean) {
    if (!isPlaceSure() || (!isForced && Date.now() - recordedAt < recordInterval)) return
    recordedAt = Date.now()
    writePlaybackResume(identity, content, {
      seconds: film.position,
      duration: film.duration,
      completed: hasEnded,
    })
  }

  async function saveLessonProgress(isForced: boolean): Promise<boolean> {
    if (!isPlaceSure() || !film.duration || (!isForced && Date.now() - savedAt < saveInterval)) return false
    savedAt = Date.now()
    const percent = Math.min(99, Math.floor((film.position / film.duration) * 100))
    return writer.save(film.position, hasEnded || owesCompletion() ? 100 : percent)
  }

  function keepPlace(isForced: boolean) {
    writeResumeRecord(isForced)
    return saveLessonProgress(isForced)
  }

  /** Waits for a lost connection: the next lesson could not be opened without it either. */
  async function finish() {
    clearTimeout(retry)
    // A save that met another device's is followed by a read-back, so the second has the right revision.
    const isSaved = (await keepPlace(true)) || (await keepPlace(true))
    if (!isCurrent() || !hasEnded) return
    if (isSaved || !owesCompletion() || !canWrite() || !writer.isAlive()) onFinished()
    else retry = setTimeout(finish, completionRetryInterval)
  }

  const whileCurrent =
    <Args extends unknown[]>(act: (...args: Args) => void) =>
    (...args: Args) => {
      if (isCurrent()) act(...args)
    }

  return {
    film,
    video,
    startsPaused,
    seekFeedback: seek.feedback,
    step: whileCurrent((delta: SeekStep) => seek.requestUserSeek(delta)),

    /** As the film's own bar does. */
    moveTo: whileCurrent((seconds: number) => {
      seek.cancelPendingSeek()
      resume.giveUp()
      film.position = seconds
      video.seek(seconds)
    }),

    onPlay: whileCurrent(() => {
      Object.assign(film, { hasFailed: false, isPlaying: true, hasStarted: true })
      if (seek.isPending()) return seek.sendPendingSeek()
      hasEnded = false
      resume.applyResumeSeek()
    }),

    onPause() {
      void keepPlace(true)
      film.isPlaying = false
    },

    /** Comes at first, and again when a film that has failed is fetched anew. */
    onMetadata: whileCurrent((duration: number) => {
      resume.takeDuration(duration)
      if (film.position) video.seek(Math.min(film.position, Math.max(0, film.duration - 0.5)))
      if (!seek.isPending()) resume.applyResumeSeek()
    }),

    onTime: whileCurrent((seconds: number, duration: number) => {
      if (!film.hasStarted) return
      resume.takeDuration(duration)
      film.position = film.duration ? Math.min(seconds, film.duration) : seconds
      if (seek.checkSeekConfirmation(seconds)) {
        resume.giveUp()
        hasEnded = false
        void keepPlace(true)
      } else if (!seek.isPending()) {
        resume.check()
        void keepPlace(false)
      }
    }),

    onEnded: whileCurrent(() => {
      film.isPlaying = false
      if (seek.isPending()) return seek.overtakenByEnd()
      resume.giveUp()
      hasEnded = wasWatched = true
      film.position = film.duration || film.position
      void finish()
    }),

    onError() {
      seek.cancelPendingSeek('PLAYER_ERROR')
      Object.assign(film, { hasFailed: true, isPlaying: false })
    },

    /** Once access is confirmed: tells the server of an end that it has missed. */
    saveOwedCompletion() {
      if (owesCompletion()) void writer.save(film.position, 100)
    },

    /** Keeps the place one last time. To be called while the lesson is still current. */
    leave() {
      video.leaveFullScreen()
      void keepPlace(true)
      seek.cancelPendingSeek()
      clearTimeout(retry)
      video.pause()
    },
  }
}
