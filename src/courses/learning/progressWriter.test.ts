import { expect, test, vi } from 'vitest'
import type { ProgressSave, ProgressSnapshot } from './progressSnapshot'
import { createLessonProgressWriter } from './progressWriter'

const resourceVersion = 'a'.repeat(64)
const first: ProgressSnapshot = {
  revision: 3,
  resourceVersion,
  positionSeconds: 5,
  progress: 8,
  completed: false,
}

const echo = ({ expectedRevision, positionSeconds, progress }: ProgressSave) => ({
  success: true,
  chapterId: 'l1',
  revision: expectedRevision + 1,
  resourceVersion,
  positionSeconds: Math.floor(positionSeconds),
  progress,
  completed: progress === 100,
})

function open(progressSnapshot: unknown = first) {
  const owner = {
    isCurrent: vi.fn(() => true),
    canWrite: () => true,
    write: vi.fn(async (body: ProgressSave): Promise<unknown> => echo(body)),
    read: vi.fn(async () => ({ resourceVersion, progressSnapshot: { ...first, revision: 9 } })),
    observed: vi.fn(),
    resourceChanged: vi.fn(),
  }
  const source = { resourceVersion, progressSnapshot }
  const sent = () => owner.write.mock.calls.map(([body]) => [body.expectedRevision, body.progress])
  return { ...owner, sent, writer: createLessonProgressWriter({ chapterId: 'l1', source, ...owner }) }
}

const settle = () => new Promise((resolve) => setTimeout(resolve))

test('one save is on its way, and only the newest follows it, with the next revision', async () => {
  const { writer, sent } = open()
  const saves = [writer.save(12.7, 20), writer.save(13, 21), writer.save(14, 23)]
  expect(await Promise.all(saves)).toEqual([true, false, true])
  expect(sent()).toEqual([
    [3, 20],
    [4, 23],
  ])
})

test.each([
  { revision: 5 },
  { positionSeconds: 61 },
  { positionSeconds: null },
  { progress: 99 },
  { completed: false },
  { chapterId: 'l2' },
  { success: 'true' },
  { resourceVersion: 'b'.repeat(64) },
])('a reply with %o confirms nothing, and the next save builds on what is read back', async (slip) => {
  const { writer, write, sent } = open()
  write.mockImplementationOnce(async (body) => ({ ...echo(body), ...slip }))
  expect(await Promise.all([writer.save(60, 100), writer.save(1, 1)])).toEqual([false, false])
  expect(await writer.save(2, 3)).toBe(true)
  expect(sent().at(-1)).toEqual([9, 3])
})

test('saving goes on after the save and its read-back were both lost, but never blindly', async () => {
  const { writer, write, read, sent } = open()
  write.mockRejectedValueOnce(new Error('offline'))
  read.mockRejectedValueOnce(new Error('offline')).mockRejectedValueOnce(new Error('offline'))
  expect(await writer.save(10, 16)).toBe(false)
  await settle()
  expect(await writer.save(20, 33)).toBe(false)
  expect(await writer.save(60, 100)).toBe(true)
  expect(sent()).toEqual([
    [3, 16],
    [9, 100],
  ])
})

test('another version of the lesson ends the saving', async () => {
  const { writer, write, read, resourceChanged } = open()
  write.mockRejectedValueOnce(new Error('conflict'))
  read.mockResolvedValue({ resourceVersion: 'b'.repeat(64), progressSnapshot: first })
  await writer.save(10, 16)
  await settle()
  expect(resourceChanged).toHaveBeenCalledOnce()
  expect(await writer.save(20, 33)).toBe(false)
  expect(write).toHaveBeenCalledOnce()
})

test('a reply that comes after the lesson was left is not applied', async () => {
  const { writer, isCurrent, observed, read } = open()
  const saving = writer.save(10, 16)
  isCurrent.mockReturnValue(false)
  expect(await saving).toBe(false)
  expect(observed).not.toHaveBeenCalled()
  expect(read).not.toHaveBeenCalled()
})

test.each([null, { ...first, revision: undefined }, { ...first, progress: '8' }])(
  'a lesson that came with the snapshot %o is never saved',
  async (snapshot) => {
    const { writer, sent } = open(snapshot)
    expect(await writer.save(10, 16)).toBe(false)
    expect(sent()).toEqual([])
  },
)
