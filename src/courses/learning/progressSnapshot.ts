import { isRecord } from '@/core/server/isRecord'

/** How far somebody has come in one lesson, as the server holds it. */
export interface ProgressSnapshot {
  /** Each accepted save raises it by one. */
  revision: number
  /** Of the film or text in which the position was taken. */
  resourceVersion: string | null
  positionSeconds: number | null
  /** From 0 to 100. */
  progress: number
  completed: boolean
}

export interface ProgressSave {
  resourceVersion: string
  expectedRevision: number
  positionSeconds: number
  progress: number
}

/** What the server says of a lesson. Nothing of it has been checked yet. */
export interface ServerProgressState {
  resourceVersion: string
  progressSnapshot?: unknown
}

export const isBetween = (value: unknown, least: number, most = Number.MAX_VALUE): value is number =>
  typeof value === 'number' && value >= least && value <= most

export const isResourceVersion = (value: unknown): value is string =>
  typeof value === 'string' && /^[0-9a-f]{64}$/.test(value)

export const isValidProgressSnapshot = (value: unknown): value is ProgressSnapshot =>
  isRecord(value) &&
  Number.isSafeInteger(value.revision) &&
  isBetween(value.revision, 0) &&
  (value.resourceVersion === null || isResourceVersion(value.resourceVersion)) &&
  (value.positionSeconds === null || isBetween(value.positionSeconds, 0)) &&
  isBetween(value.progress, 0, 100) &&
  typeof value.completed === 'boolean'

/** A position in another version of the lesson means nothing in this one. */
export const serverResumePosition = ({ resourceVersion, progressSnapshot }: ServerProgressState): number =>
  isResourceVersion(resourceVersion) &&
  isValidProgressSnapshot(progressSnapshot) &&
  progressSnapshot.resourceVersion === resourceVersion
    ? (progressSnapshot.positionSeconds ?? 0)
    : 0
