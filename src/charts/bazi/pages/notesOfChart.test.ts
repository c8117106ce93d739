import { screen } from '@testing-library/dom'
import { afterEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { baziApi } from '@/charts/bazi/baziApi'
import { restartPages } from '@/core/navigation/navigation'
import { confirm, toast } from '@/platform/dialogs'
import { recordingStopped, startRecording, stopRecording } from '@/platform/recorder'
import { storage } from '@/platform/storage'
import '@/charts/bazi/pages/BaziResultPage.vue' // otherwise loaded with the first chart
import { formatEventDate, moveNotes, readNotes, writeNotes } from '@/charts/notes/chartNotes'
import { useMediaNotes } from '@/charts/notes/useMediaNotes'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

vi.mock('@/platform/dialogs', async (load) => ({
  ...(await load<object>()),
  toast: vi.fn(),
  confirm: vi.fn(),
}))
vi.mock('@/platform/recorder', async (load) => ({
  ...(await load<object>()),
  startRecording: vi.fn(async () => {}),
  stopRecording: vi.fn(),
}))

afterEach(() => vi.clearAllMocks())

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
    await visit(`${address}?${birth}`)
    await press('断事笔记')
    await screen.findByText('2015年06月')
  }
})

test('what is typed before the record has come stays, and is not closed without a question', async () => {
  signIn()
  let answer = (_: { id: string }) => {}
  vi.spyOn(baziApi, 'createRecord').mockReturnValue(new Promise((resolve) => (answer = resolve)))
  writeNotes('1', { health: '畏寒' }, [])
  await visit(`${address}?${birth}`)
  await press('断事笔记')
  await fill('健康状态:', '少眠')
  answer({ id: '1' })
  await screen.findByText('云竹 AI 解读报告')

  vi.mocked(confirm).mockResolvedValue(false)
  await press('关闭笔记')
  expect(confirm).toHaveBeenCalledOnce()
  await screen.findByDisplayValue('少眠')
  await press('保存')
  await press('关闭笔记')
  await expect.poll(() => readNotes('1').notes).toEqual({ health: '畏寒；少眠' })
  expect(confirm).toHaveBeenCalledOnce()
})

test('what is typed outlives a reload, and does not cover what another tab has saved', async () => {
  writeNotes('7', { career: '教师' }, [])
  await visit(`${address}?${birth}&id=7`)
  await press('断事笔记')
  await fill('健康状态:', '少眠')
  await restartPages()
  await press('断事笔记')
  await screen.findByDisplayValue('少眠')
  writeNotes('7', { career: '教师，后转出版' }, [])
  await press('保存')
  expect(readNotes('7').notes).toEqual({ career: '教师，后转出版', health: '少眠' })
})

test('notes that meet are joined, and nothing stands twice', () => {
  const wedding = { id: 1, date: '2018', content: '结婚' }
  writeNotes('new', { career: '教师', wealth: '小康' }, [wedding])
  writeNotes('old', { career: '教师，后转出版', marriage: '已婚' }, [
    wedding,
    { id: 2, date: '2015', content: '回乡' },
  ])
  moveNotes('old', 'new')
  expect(readNotes('new')).toEqual({
    notes: { career: '教师，后转出版', wealth: '小康', marriage: '已婚' },
    events: [{ id: 2, date: '2015', content: '回乡' }, wedding],
  })
  expect(readNotes('old')).toEqual({ notes: {}, events: [] })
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
