import { screen } from '@testing-library/dom'
import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { pages as baziPages } from '@/charts/bazi/pages'
import { toast } from '@/platform/dialogs'
import { recordingStopped, startRecording, stopRecording } from '@/platform/recorder'
import { storage } from '@/platform/storage'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { formatEventDate, readNotes } from './chartNotes'
import { useMediaNotes } from './useMediaNotes'

vi.mock('@/platform/dialogs', async (load) => ({ ...(await load<object>()), toast: vi.fn() }))
vi.mock('@/platform/recorder', async (load) => ({
  ...(await load<object>()),
  startRecording: vi.fn(async () => {}),
  stopRecording: vi.fn(),
}))

afterEach(() => vi.clearAllMocks())
beforeAll(baziPages['pkg-paipan/bazi/result']!.load, 60_000) // otherwise loaded with the first chart

const address = '/pkg-paipan/bazi/result'
const recording = { path: 'blob:1', duration: 75_400, file: new File([], ''), name: '', size: 0 }
const birth = 'name=林清和&gender=女&year=1990&month=1&day=1&hour=12&minute=0'

test('each chart has its notes, and they follow it to its record on the server', async () => {
  await visit(`${address}?${birth}`)
  await press('断事笔记')
  await press('职业')
  await fill('职业', '教师')
  await press('添加事件')
  await fill('事件时间', '2015-06')
  await fill('事件', '回乡任教')
  await press('确认添加')
  await screen.findByText('2015年06月')
  await press('保存')
  expect(readNotes('local-女-1990-1-1-12-0')).toEqual({
    notes: { career: '教师' },
    events: [{ id: 1, date: '2015-06', content: '回乡任教' }],
  })

  await visit(`${address}?${birth.replace('year=1990', 'year=1991')}`)
  await press('断事笔记')
  await screen.findByText('暂无记录，点击上方按钮添加关键事件')

  signIn()
  for (const _ of [1, 2]) {
    await visit(`${address}?${birth}`) // each time with a new record
    await press('断事笔记')
    await screen.findByText('2015年06月')
  }
})

test('what is recorded says that it is not kept', async () => {
  await visit(`${address}?${birth}`)
  await press('断事笔记')
  ;(await screen.findAllByRole('button', { name: '语音' }))[0].click()
  await screen.findByRole('button', { name: '00:00 停止' })
  recordingStopped.emit(recording)
  await screen.findByText('录音与图片不随笔记保存，离开本页即清除')
})

test('a full storage is told, and what cannot be read is left out', async () => {
  const events = [{ id: '1', date: '', content: '' }, { id: 2, date: '2024', content: '' }, null]
  storage.set('vexo:bazi-notes:1', { notes: [], events })
  expect(readNotes('1')).toEqual({ notes: {}, events: [events[1]] })

  await visit(`${address}?${birth}&id=1`)
  await press('断事笔记')
  await screen.findByText('2024年')
  vi.spyOn(storage, 'set').mockImplementation(() => {
    throw new Error('full')
  })
  await press('保存')
  expect(toast).toHaveBeenCalledWith('保存失败，请重试')
})

test('a recording belongs to the note that it was begun for, and none goes on when the page has gone', async () => {
  const scope = effectScope()
  const media = scope.run(useMediaNotes)!
  await media.startRecording('career')
  await media.startRecording('wealth')
  expect(startRecording).toHaveBeenCalledOnce()
  recordingStopped.emit(recording)
  expect(media.voiceNotes).toEqual({ career: [{ url: 'blob:1', duration: 75 }] })

  vi.mocked(startRecording).mockRejectedValueOnce(new Error('refused'))
  await media.startRecording('career')
  expect(toast).toHaveBeenCalledWith('录音失败，请检查麦克风权限')

  await media.startRecording('wealth')
  scope.stop()
  expect(stopRecording).toHaveBeenCalledOnce()
})

test.each([
  ['2024', '2024年'],
  ['2024-06', '2024年06月'],
  ['2024-06-15', '2024年06月15日'],
  ['高考那年夏天', '高考那年夏天'],
])('%s reads %s', (date, text) => {
  expect(formatEventDate(date)).toBe(text)
})
