import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { type PlayerContent, toPlayerContent } from '@/courses/learning/playerContent'
import { createVideoControl } from '@/platform/videoControl'
import { createPlayback } from './playback'
import { readPlaybackResume, resolveResumeStart, writePlaybackResume } from './playbackResume'
import { createSeekProbe } from './seekProbe'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

const lesson = toPlayerContent(
  { id: 'l9', mediaUrl: '/films/9.mp4?sign=1', duration: 100, resourceVersion: 'a'.repeat(64) },
  { id: 'c1', lessons: [] },
)

/** A film of 100 seconds that has begun to play. */
function play(changes: Partial<PlayerContent> = {}) {
  const seek = vi.fn()
  const save = vi.fn(async (_seconds: number, _progress: number) => true)
  const onFinished = vi.fn()
  const probe = createSeekProbe()
  const playback = createPlayback({
    content: { ...lesson, ...changes },
    video: { ...createVideoControl('film', 1), seek },
    writer: { save, isAlive: () => true, stop() {} },
    probe,
    isCurrent: () => true,
    canWrite: () => true,
    onFinished,
  })
  playback.onMetadata(100)
  seek.mockClear()
  playback.onPlay()
  function report(seconds: number, after = 250) {
    vi.advanceTimersByTime(after)
    playback.onTime(seconds, 100)
  }
  return { ...playback, report, probe, onFinished, seek, save }
}

test('a playing film is saved every ten seconds and when it pauses, and only its end is 100', () => {
  const { report, save, onPause, onEnded } = play()
  for (let second = 1; second <= 12; second++) report(second, 1000)
  report(99.9)
  onPause()
  onEnded()
  expect(save.mock.calls).toEqual([
    [1, 1],
    [11, 11],
    [99.9, 99],
    [100, 100],
  ])
})

describe('the end of a film', () => {
  test('waits for a lost connection before the next lesson opens', async () => {
    const { save, onEnded, onFinished } = play()
    save.mockResolvedValue(false)
    onEnded()
    await vi.advanceTimersByTimeAsync(12_000)
    expect(onFinished).not.toHaveBeenCalled()
    save.mockResolvedValue(true)
    await vi.advanceTimersByTimeAsync(5000)
    expect(onFinished).toHaveBeenCalledOnce()
  })

  test('that the server never heard of is told when the lesson is opened again', () => {
    const before = play()
    before.onEnded()
    before.leave()
    const { film, save, saveOwedCompletion } = play()
    saveOwedCompletion()
    expect(film.position).toBe(0)
    expect(save).toHaveBeenCalledWith(0, 100)
  })
})

describe('going on', () => {
  test.each([
    [{ seconds: 312.4, duration: 590, completed: false }, 50, 600, 312.4],
    [{ seconds: 312.4, duration: 560, completed: false }, 50, 600, 50],
    [{ seconds: 39.8, duration: 42.9, completed: false }, 0, 40, 39.5],
    [{ seconds: 600, duration: 600, completed: true }, 50, 600, 0],
    [undefined, 599.6, 600, 0],
    [undefined, 599.6, 0, 599.6],
  ])(
    'with the record %o, the server at %d and a length of %d starts at %d',
    (record, server, duration, start) => {
      expect(resolveResumeStart(record, server, duration)).toBe(start)
    },
  )

  test('takes only a record of this person and this very film', () => {
    writePlaybackResume('PRODUCTION:42', lesson, { seconds: 7, duration: 100, completed: false })
    const read = (changes: Partial<PlayerContent>, identity = 'PRODUCTION:42') =>
      readPlaybackResume(identity, { ...lesson, ...changes })?.seconds
    expect(localStorage.getItem('vexo:course-playback:v2:PRODUCTION%3A42:c1:l9')).toBeTruthy()
    expect(read({ videoUrl: '/films/9.mp4?sign=2' })).toBe(7)
    expect(read({ videoUrl: '/films/10.mp4' })).toBeUndefined()
    expect(read({ resourceVersion: 'b'.repeat(64) })).toBeUndefined()
    expect(read({}, 'PRODUCTION:43')).toBeUndefined()
  })

  test.each([
    ['its own place while only its last save is new to it', 4, 30],
    ["another device's place once that has gone on", 5, 70],
  ])('a device takes %s', (_, revision, start) => {
    const known = {
      resourceVersion: lesson.resourceVersion,
      positionSeconds: 70,
      progress: 70,
      completed: false,
    }
    const at = (revision: number) => ({ currentProgress: 70, progressSnapshot: { ...known, revision } })
    const before = play(at(3))
    before.moveTo(30)
    before.leave()
    expect(play(at(revision)).film.position).toBe(start)
  })

  test('seeks twice at most, and keeps nothing until the film is there', () => {
    const { report, seek, save, onPause, onPlay } = play({ currentProgress: 40.6 })
    report(0.2)
    expect(seek.mock.calls).toEqual([[40]])
    report(38.4, 1000)
    report(2, 1000)
    onPause()
    expect(seek).toHaveBeenCalledTimes(2)
    expect(save).not.toHaveBeenCalled()
    expect(readPlaybackResume('visitor', lesson)).toBeUndefined()
    onPlay()
    report(41.4)
    expect(save).toHaveBeenCalledWith(41.4, 41)
  })
})

describe('a step of 15 seconds', () => {
  test('counts once, when the film reports from there, and only the first is diagnosed', () => {
    const { report, step, seek, save, seekFeedback, probe } = play()
    report(30.6)
    save.mockClear()
    step(15)
    step(15)
    report(43.4)
    expect([seek.mock.calls, save.mock.calls, seekFeedback.value]).toEqual([[[45]], [], '正在跳转…'])
    report(44.2)
    expect([save.mock.calls, seekFeedback.value]).toEqual([[[44.2, 44]], ''])
    step(-15)
    vi.advanceTimersByTime(5000)
    expect(seekFeedback.value).toBe('未确认跳转，请稍后再试')
    expect(probe.snapshot()).toMatchObject({
      request: { controlSource: 30.6, target: 45 },
      binding: 'NODE_MISSING',
      result: {
        outcome: 'APP_CONFIRMED',
        callReturned: true,
        firstNearTarget: { seconds: 44.2, elapsedMs: 500 },
      },
    })
  })

  test('waits for a paused film to play', () => {
    const { report, step, seek, seekFeedback, onPause, onPlay } = play()
    report(10)
    onPause()
    step(-15)
    expect([seek.mock.calls, seekFeedback.value]).toEqual([[], '已选择 0:00，点击播放后跳转'])
    onPlay()
    expect(seek).toHaveBeenCalledWith(0)
  })

  test('that is overtaken by the end does not complete the lesson', () => {
    const { report, step, save, onEnded, seekFeedback } = play()
    report(99)
    save.mockClear()
    step(-15)
    onEnded()
    expect([save.mock.calls, seekFeedback.value]).toEqual([[], '未确认跳转，请稍后再试'])
  })

  test('says so when the player throws, and is refused while the film has failed', () => {
    const { step, seek, seekFeedback, onError, probe } = play()
    seek.mockImplementation(() => {
      throw new Error('gone')
    })
    step(15)
    expect([seekFeedback.value, probe.snapshot()?.result.outcome]).toEqual([
      '跳转失败，请稍后再试',
      'CALL_THROWN',
    ])
    onError()
    step(15)
    expect(seekFeedback.value).toBe('')
  })
})
