import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { memberId, readerId } from '@server/base/people'
import { bookings } from '@server/business/offline/bookings'
import { findSeat, issueTicket, listRegistrations } from '@server/business/offline/registrations'
import { screen, within } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { formatDate } from '@/core/format'
import { setAppOpener } from '@/platform/openUrl'
import { writeStorage } from '@/platform/storage'
import { cutRoad } from '@/testing/cutRoad'
import { answer, fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

async function confirmSeat(courseId: string, meanwhile: () => unknown) {
  signIn()
  await visit(`/offline/courses/${courseId}`)
  await press(/立即报名|预约名额/)
  meanwhile()
  await press(/^确认(报名|预约名额)$/)
}

test('a registration whose answer is lost still leads to its one ticket', async () => {
  await confirmSeat('9828', () => cutRoad('POST /offline/courses/9828/register', 'back'))
  await screen.findByText(/向驿站工作人员报 6 位核销码/)
  expect(listRegistrations('9828').filter(({ userId }) => userId === readerId)).toHaveLength(1)
})

test.each([
  [
    '报名已经截止',
    '确认报名',
    () => refuseNext('POST /offline/courses/9822/register', new Refusal('报名已经截止')),
  ],
  ['已报 8 / 8 · 已满', '名额已满', () => issueTicket('9822', memberId)],
])('a refused registration is never shown as one: %s', async (text, action, meanwhile) => {
  await confirmSeat('9822', meanwhile)
  await screen.findByText(text)
  await within(screen.getByRole('dialog')).findByRole('button', { name: action })
  expect(screen.queryByText('已报名')).toBeNull()
})

test('who wants to come to a paid event can call its station', async () => {
  const openApp = vi.fn(() => true)
  setAppOpener(openApp)
  await visit('/offline/events/9846')
  await press('联系驿站')
  expect(openApp).toHaveBeenCalledWith(expect.stringMatching(/^tel:\d+$/))
})

test('an open ticket turns by itself once the desk has taken it', { timeout: 30_000 }, async () => {
  signIn()
  await visit('/offline/checkin?courseId=9829')
  await screen.findByText('学员：林砚')
  Object.assign(findSeat('9829', readerId)!, { status: 'SIGNED_IN', signedAt: new Date().toISOString() })
  await screen.findByText('签到成功，请入座', {}, { timeout: 20_000 })
})

test('today’s seat cannot be given back, a later one can, and a cancelled one has no ticket', async () => {
  signIn()
  await visit('/offline/checkin?courseId=9822')
  const [today, later] = ['距开课 <24h · 请联系驿站', '可取消预约名额 · 已付款请联系驿站处理']
  const cancel = async (rule: string) =>
    (await screen.findByText(rule)).closest('article')!.querySelector<HTMLElement>('footer button')!.click()

  await cancel(later)
  await answer('确定取消')
  await screen.findByRole('tab', { name: '待到店 (1)' })
  await cancel(today)
  await screen.findByText('不足24小时')
  await answer('确认')
  expect(findSeat('9827', readerId)).toBeDefined()
})

test('a seat that was given back is gone even if the course cannot be read again', async () => {
  signIn()
  await visit('/offline/courses/9829')
  await press('取消报名')
  refuseNext('GET /offline/courses/9829', new Refusal('服务繁忙'))
  await press('确认取消')
  await screen.findByText('已取消报名')
  await screen.findByRole('button', { name: /^预约名额/ })
})

test('a review stays in its sheet when it fails, and then heads the list', async () => {
  signIn()
  await visit('/offline/courses/9831')
  await press('写评价')
  await fill('评价内容', ' 三句话，想了一路。 ')
  refuseNext('POST /offline/courses/9831/reviews', new Refusal('服务繁忙'))
  await press('提交评价')
  await screen.findByText('服务繁忙')
  await press('提交评价')
  await press('查看全部 13 条评价')
  screen.getByText('三句话，想了一路。', { selector: 'p' })
  await press('加载更多')
  await screen.findByText('下一章什么时候讲？')
})

test('an event is joined and left; one with a price does not call itself free', async () => {
  signIn()
  await visit('/offline/events/9841')
  await press('免费报名')
  await screen.findByText('报名人数：12 / 20')
  await expect.poll(() => screen.getByText<HTMLButtonElement>('取消报名').disabled).toBe(false)
  await press('取消报名')
  await answer('确认')
  await screen.findByText('报名人数：11 / 20')

  await visit('/offline/events/9846')
  await screen.findByText(/收费活动无法在此报名/)
  expect(screen.queryByRole('button', { name: '免费报名' })).toBeNull()
})

test('a booking that was begun is taken up again', async () => {
  const bookingDate = formatDate(Date.now() + 3 * 86_400_000)
  signIn()
  writeStorage('draft:teacher-booking:9808', { bookingDate, remark: '  ' })
  await visit('/offline/teacher-booking?stationId=9808')
  await press(/顾临池/, 'radio')
  await press('预约 · 顾临池')
  await screen.findByText('预约已提交')
  await answer('确认')
  expect(bookings.records[0]).toMatchObject({
    userId: readerId,
    teacherId: '9882',
    bookingDate,
    remark: undefined,
  })
})

test('the directory narrows by city and type, and opening days are named in words', async () => {
  await visit('/offline/stations')
  await press('全部')
  await press('苏州', 'radio')
  await screen.findByText('共 2 家')
  await press('书院', 'tab')
  await press('清空筛选')
  await press('湖山读书处', 'link')
  await screen.findByText('营业时间 10:00 – 18:00 · 周一闭馆')
})
