import { expect, test } from 'vitest'
import { recordingFailed, recordingStarted } from '@/platform/recorder'
import {
  type ActivityKind,
  beginAppActivity,
  installActivityInterceptors,
  listAppActivities,
  watchAppActivities,
} from './appActivity'

test('a kind runs until its last activity is over, and every watcher hears of it', () => {
  watchAppActivities(() => {
    throw new Error('a broken watcher')
  })
  const seen: ActivityKind[][] = []
  const stop = watchAppActivities((kinds) => seen.push(kinds))

  const endFirst = beginAppActivity('upload')
  const endSecond = beginAppActivity('upload')
  const endPayment = beginAppActivity('payment')
  endFirst()
  endFirst()
  expect(listAppActivities()).toEqual(['upload', 'payment'])
  endSecond()
  expect(listAppActivities()).toEqual(['payment'])
  stop()
  endPayment()
  expect(seen.at(0)).toEqual([])
  expect(seen.at(-1)).toEqual(['payment'])
})

test('a recording is one activity, however often the recorder reports its start', () => {
  installActivityInterceptors()
  recordingStarted.emit()
  recordingStarted.emit()
  expect(listAppActivities()).toEqual(['recording'])
  recordingFailed.emit(new Error('recorder:fail'))
  expect(listAppActivities()).toEqual([])
})
