import { getAccountReference, getLedgerScope, hasPurchaseIdentity } from '@/core/purchaseIdentity/identities'
import { isRecord } from '@/core/server/isRecord'
import type { PlayerContent } from '@/courses/learning/playerContent'
import { isBetween, isResourceVersion, isValidProgressSnapshot } from '@/courses/learning/progressSnapshot'
import { readStorage, writeStorage } from '@/platform/storage'

/** Where a film stopped on this device: more exact than the server, which hears of it every ten seconds. */
export interface PlaybackResumeRecord extends Place {
  version: 2
  resourceVersion: string
  media: string
  /** Of the server's snapshot at that time. */
  revision: number
}

interface Place {
  seconds: number
  duration: number
  /** The film had played to its end. */
  completed: boolean
}

type Lesson = Pick<PlayerContent, 'id' | 'courseId' | 'videoUrl' | 'resourceVersion' | 'progressSnapshot'>

export function resumeIdentity(): string {
  const reference = getAccountReference()
  return reference && hasPurchaseIdentity() ? `${getLedgerScope()}:${reference}` : 'visitor'
}

export const playbackResumeKey = (identity: string, courseId: string, lessonId: string) =>
  `vexo:course-playback:v2:${[identity, courseId, lessonId].map(encodeURIComponent).join(':')}`

/** A renewed signature does not make it another film. */
export const mediaIdentity = (address: string) => address.split(/[?#]/)[0]

const isResumable = ({ videoUrl, resourceVersion }: Lesson) => videoUrl && isResourceVersion(resourceVersion)

const revisionOf = ({ progressSnapshot }: Lesson) =>
  isValidProgressSnapshot(progressSnapshot) ? progressSnapshot.revision : 0

/** Another device has gone on since. One save more may be this device's own: it hears no reply to its last one. */
export const isOvertaken = ({ revision }: PlaybackResumeRecord, lesson: Lesson) =>
  revisionOf(lesson) > revision + 1

const isPlace = (value: unknown): value is Place =>
  isRecord(value) &&
  isBetween(value.duration, Number.MIN_VALUE) &&
  isBetween(value.seconds, 0, value.duration) &&
  typeof value.completed === 'boolean'

export function readPlaybackResume(identity: string, lesson: Lesson): PlaybackResumeRecord | undefined {
  const record = readStorage<PlaybackResumeRecord>(playbackResumeKey(identity, lesson.courseId, lesson.id))
  const isOfLesson =
    record?.version === 2 &&
    record.resourceVersion === lesson.resourceVersion &&
    record.media === mediaIdentity(lesson.videoUrl)
  return isResumable(lesson) && isOfLesson && isPlace(record) ? record : undefined
}

export function writePlaybackResume(identity: string, lesson: Lesson, place: Place): void {
  if (!isResumable(lesson) || !isPlace(place)) return
  const { resourceVersion, videoUrl } = lesson
  const record: PlaybackResumeRecord = {
    version: 2,
    resourceVersion,
    media: mediaIdentity(videoUrl),
    revision: revisionOf(lesson),
    ...place,
  }
  writeStorage(playbackResumeKey(identity, lesson.courseId, lesson.id), record)
}

/** The device's record when it is of a film of this length, else the server's position. What has ended begins anew. */
export function resolveResumeStart(
  record: Place | undefined,
  serverPosition: number,
  lessonDuration: number,
): number {
  const duration = lessonDuration > 0 ? lessonDuration : (record?.duration ?? 0)
  const lastMoment = duration - 0.5
  if (record && Math.abs(record.duration - duration) <= Math.max(3, duration * 0.05))
    return record.completed ? 0 : Math.max(0, Math.min(record.seconds, lastMoment))
  if (!isBetween(serverPosition, 0)) return 0
  return duration && serverPosition >= lastMoment ? 0 : serverPosition
}
