import { markRaw, reactive } from 'vue'
import { lessonApi } from '@/courses/learning/lessonApi'
import { createPlayback, type PlaybackOptions } from '@/courses/learning/playback/playback'
import { isLessonCompleted, isTextLesson, type PlayerContent } from '@/courses/learning/playerContent'
import { createLessonProgressWriter } from '@/courses/learning/progressWriter'
import { createVideoControl } from '@/platform/videoControl'

interface Surroundings
  extends Pick<PlaybackOptions, 'probe' | 'startsPaused' | 'isCurrent' | 'canWrite' | 'onFinished'> {
  pageId: number
  onCompletion(isCompleted: boolean): void
  resourceChanged(): void
}

let openings = 0

export type OpenLesson = ReturnType<typeof openLesson>

/** A lesson from when it is shown until it is left: its writer and, unless it is a text, its film. */
export function openLesson(
  loaded: PlayerContent,
  { pageId, onCompletion, resourceChanged, ...page }: Surroundings,
) {
  const { isCurrent, canWrite } = page
  const content = reactive(loaded)
  let isLeaving = false
  const isWanted = () => isCurrent() && canWrite()

  const writer = createLessonProgressWriter({
    chapterId: content.id,
    source: loaded,
    isCurrent,
    canWrite,
    // The last save must go out although the lesson is over by then. Another account is refused by the request client.
    write: (body) => lessonApi.saveProgress(content.id, body, isLeaving ? () => true : isWanted),
    read: () => lessonApi.readPlayerProgress(content.id, content.courseId, isCurrent),
    observed(snapshot) {
      content.progressSnapshot = snapshot
      content.progressPercent = snapshot.progress
      onCompletion(snapshot.completed)
    },
    resourceChanged,
  })

  const video = createVideoControl(`courseVideo-${pageId}-${++openings}`, pageId)
  const playback = isTextLesson(content) ? undefined : createPlayback({ ...page, content, video, writer })

  return markRaw({
    content,
    playback,
    isCurrent,

    onAccessGranted() {
      if (playback) playback.saveOwedCompletion()
      else if (!isLessonCompleted(content) && !content.progressPercent) void writer.save(0, 1)
    },

    /** The second try has read back what another device, or a lost reply, has left on the server. */
    completeText: async () => (await writer.save(0, 100)) || writer.save(0, 100),

    leave() {
      isLeaving = true
      playback?.leave()
      writer.stop()
    },
  })
}
