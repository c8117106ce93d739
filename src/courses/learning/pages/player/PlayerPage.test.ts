import { memberId, readerId } from '@server/base/accounts'
import { withdrawRights } from '@server/base/rights'
import { findCourse } from '@server/courses/catalogue/courses'
import { progressOf, recordProgress } from '@server/courses/learning/progress'
import { fireEvent, screen, waitFor } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { appHidden, appShown } from '@/platform/appVisibility'
import { networkChanged } from '@/platform/network'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

function openPlayer(query: string) {
  signIn()
  return visit(`/pkg-course/player/index?${query}`)
}
const tap = async (name: string | RegExp) => (await screen.findByRole('button', { name })).click()
const waitForOpeningSave = (lessonId: string) =>
  waitFor(() => expect(progressOf(readerId, lessonId).progress).toBe(1))

test.each([
  ['', '缺少课程参数，请从课程页进入'],
  ['id=1002&lesson=1011-1', '课时响应与当前课程不一致，请重新载入'],
])('"%s" says %s', async (query, text) => {
  await openPlayer(query)
  await screen.findByText(text)
})

test.each([
  ['at the first lesson that is not finished', '1003', '1003-4'],
  ['in a finished course at its last', '1011', '1011-3'],
  ['where one may, once the course is no longer theirs', '1012', '1012-1'],
])('without a lesson in its address, learning goes on %s', async (_, courseId, lessonId) => {
  recordProgress(readerId, '1012-1', { resourceVersion: null, positionSeconds: 0, progress: 100 })
  const stack = await openPlayer(`id=${courseId}`)
  await waitFor(() => expect(stack.currentPagePath()).toContain(`lesson=${lessonId}`))
})

test('a lesson that cannot be opened leaves the one that runs', async () => {
  const stack = await openPlayer('id=1011&lesson=1011-2')
  await tap(/目录/)
  cutRoad('GET /courses/chapters/1011-3/content', 'there')
  const next = findCourse('1011')!.lessons[2].title
  await tap(new RegExp(next))
  await screen.findByText('课时切换失败，请重新加载')
  screen.getByRole('heading', { name: '上善若水' })
  await tap(/目录/)
  await tap(new RegExp(next))
  await waitFor(() => expect(stack.currentPagePath()).toContain('lesson=1011-3'))
})

test('whose course has been refunded meanwhile is offered it', async () => {
  await openPlayer('id=1011&lesson=1011-2')
  await screen.findByRole('button', { name: '本讲作业' })
  withdrawRights(`course-1011-${readerId}`)
  await tap(/目录/)
  await tap(/为学日益，为道日损/)
  await screen.findByText('确认购买')
  expect(screen.queryByText('课时切换失败，请重新加载')).toBeNull()
})

test('who comes back without a connection finds the lesson, and their access once it is there again', async () => {
  await openPlayer('id=1011&lesson=1011-2')
  await screen.findByRole('button', { name: '本讲作业' })
  const tunnel = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'))
  appHidden.emit()
  appShown.emit()
  await screen.findByText('课程权益暂无法确认')
  screen.getByRole('heading', { name: '上善若水' })
  tunnel.mockRestore()
  networkChanged.emit('wifi')
  await screen.findByRole('button', { name: '本讲作业' })
})

test.each([
  ['plays on', ['play'], true],
  ['stays paused', ['play', 'pause'], false],
])('a film %s for whoever comes back to it', async (_, events, autoplay) => {
  await openPlayer('id=1003&lesson=1003-4')
  const left = await screen.findByLabelText<HTMLVideoElement>('蒙：匪我求童蒙')
  for (const event of events) left.dispatchEvent(new Event(event))
  appHidden.emit()
  appShown.emit()
  await waitFor(() => expect(screen.getByLabelText('蒙：匪我求童蒙')).not.toBe(left))
  expect(screen.getByLabelText<HTMLVideoElement>('蒙：匪我求童蒙').autoplay).toBe(autoplay)
})

test('text lessons are finished in spite of another device and a lost reply, up to the certificate', async () => {
  const stack = await openPlayer('id=1002&lesson=1002-4')
  await waitForOpeningSave('1002-4')
  recordProgress(readerId, '1002-4', progressOf(readerId, '1002-4'))
  await tap('完成本讲，下一讲')
  await waitForOpeningSave('1002-5')
  expect(stack.currentPagePath()).toContain('lesson=1002-5')

  cutRoad('PUT /courses/chapters/1002-5/progress', 'back')
  await tap('完成本讲')
  await tap('学习证书')
  await screen.findByText('《〈论语〉一百则》')
})

test('access that could not be read is not taken for "not bought"', async () => {
  cutRoad('GET /courses/1011/access', 'there')
  cutRoad('GET /courses/1011/access', 'there')
  await openPlayer('id=1011')
  await screen.findByText('课程权益暂无法确认')
  await tap(/目录/)
  await tap(/上善若水/)
  await screen.findByText('课程权益待确认，请重试')
  expect(screen.queryByText('确认购买')).toBeNull()
  await screen.findByRole('button', { name: '本讲作业' })
})

test('a lesson to try is read but not saved, and leads to the offer of the course, as a locked one does', async () => {
  await openPlayer('id=1012')
  await tap('完成本讲，下一讲')
  await tap('关闭购买面板')
  expect(progressOf(readerId, '1012-1').revision).toBe(0)
  await tap(/目录/)
  await tap(/一场不闹的婚礼/)
  await screen.findByText('确认购买')
})

test('a locked lesson that the address names says so, and offers the course', async () => {
  await openPlayer('id=1012&lesson=1012-2')
  await screen.findByText('请购买课程后观看')
  await tap(/^¥\d+ 购买$/)
  await screen.findByText('确认购买')
})

test('a lesson that was replaced meanwhile is not completed', async () => {
  await openPlayer('id=1002&lesson=1002-4')
  await waitForOpeningSave('1002-4')
  findCourse('1002')!.lessons[3].duration++
  await tap('完成本讲，下一讲')
  await screen.findByText('课程内容已更新，请重新加载')
})

test('another account sees nothing of the lesson', async () => {
  await openPlayer('id=1011&lesson=1011-2')
  await screen.findByRole('heading', { name: '上善若水' })
  signIn(memberId)
  await screen.findByText('账号已变化，请重新加载课程')
  expect(screen.queryByText(/水善利万物/)).toBeNull()
})

test('who only listens is told while the sound is still on its way', async () => {
  signIn(memberId)
  await visit('/pkg-course/player/index?id=1004')
  await screen.findByText('加载中…')
  const sound = document.querySelector('video')!
  fireEvent.canPlay(sound)
  await waitFor(() => expect(screen.queryByText('加载中…')).toBeNull())
  fireEvent.waiting(sound)
  await screen.findByText('加载中…')
})

test('who has asked the first question is not told that nobody has', async () => {
  await openPlayer('id=1015')
  await press('讨论', 'tab')
  await screen.findByText(/还没有讨论/)
  await tap('说说你的想法…')
  await fill('问题', '“夜卧早起”要早到几点？')
  await tap('提交问题')
  await screen.findByText('已有 1 个提问')
})
