import { refuseNext } from '@server/app'
import { memberId, practitionerId, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { findMembership } from '@server/circles/browse/memberships'
import { refundRequests } from '@server/circles/leaving/requests'
import { callAs } from '@server/testing/callAs'
import { fireEvent, screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { type RefundCourse, toRefundRecord } from '@/circles/browse/refund'
import { cutRoad } from '@/testing/cutRoad'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { refundProgressState } from './pages/exit-requests/exitApplication'
import { describeRefundProgress } from './pages/my-refunds/refundProgress'

const press = async (name: string | RegExp) => (await screen.findAllByRole('button', { name }))[0].click()
const original = { refundDestination: 'ORIGINAL' }

test.each<[RefundCourse, string, string]>([
  [{}, 'owner_reviewing', '圈主审核中'],
  [{ ownerStatus: 'approved', adminStatus: 'pending' }, 'platform_reviewing', '平台审核中'],
  [
    { ownerStatus: 'approved', adminStatus: 'pending', adminRejectReason: 'MANUAL_REVIEW:订单' },
    'platform_reviewing',
    '待人工核对',
  ],
  [{ refundStatus: 'refunding', channelStatus: 'ABNORMAL', ...original }, 'refunding', '待人工核对'],
  [{ refundStatus: 'refunding', channelStatus: 'SUCCESS', ...original }, 'refunding', '账务核对中'],
  [{ refundStatus: 'refunding', adminStatus: 'rejected' }, 'rejected', '原路退款处理中'],
  [{ refundStatus: 'refunded', ownerStatus: 'rejected' }, 'refunded', '历史退款已入账'],
  [{ refundStatus: 'failed', ownerStatus: 'rejected' }, 'rejected', '已驳回'],
  [{ refundStatus: 'failed' }, 'failed', '退款未完成'],
])('%j is %s to the owner and %s to the member', (course, stage, label) => {
  expect([refundProgressState(course), describeRefundProgress(toRefundRecord(course)).status.label]).toEqual([
    stage,
    label,
  ])
})

test('an amount that has changed is shown before anything is sent', async () => {
  signIn(memberId)
  await visit('/pkg-circle/circles/exit?id=101')
  await press('仍要申请退款')
  await screen.findByText('已使用 356 天')
  findMembership('101', memberId)!.expireAt = new Date(Date.now() + 7.5 * 86_400_000).toISOString()
  const own = () => refundRequests.records.filter(({ userId }) => userId === memberId)

  await press('提交退款申请')
  await screen.findByText('退款金额已更新，请确认后重新提交')
  await screen.findByText('已使用 357 天')
  expect(own()).toEqual([])

  screen.getByRole('radio', { name: '误购' }).click()
  await press('提交退款申请')
  await screen.findByText('退款申请已提交')
  expect(own()).toMatchObject([{ actualRefund: 1.74, reason: '误购' }])
})

test.each([
  ['its answer is lost', () => cutRoad('POST /circle-refund/apply/101', 'back')],
  [
    'another tab was first',
    () => callAs(memberId, 'POST /circle-refund/apply/101', { expectedActualRefund: 1.95 }),
  ],
])('a request is told as filed, and is there once, when %s', async (_, befall) => {
  signIn(memberId)
  await visit('/pkg-circle/circles/exit?id=101')
  await press('仍要申请退款')
  await screen.findByText('已使用 356 天')
  await befall()
  await press('提交退款申请')
  await screen.findByText('退款申请已提交')
  expect(refundRequests.records.filter(({ userId }) => userId === memberId)).toHaveLength(1)
})

test('a year without an order offers the check by hand', async () => {
  signIn(readerId)
  await visit('/pkg-circle/circles/exit?id=112')
  await press('仍要申请退款')
  await screen.findByRole('button', { name: '提交人工核对' })
})

test('a free circle is left at once', async () => {
  signIn(memberId)
  await visit('/pkg-circle/circles/my-refunds')
  await press(/^其他会员事项/)
  await press('论语晨读')
  await press('退出圈子')
  await press('退出')
  await screen.findByText('已退出圈子')
  expect(findMembership('103', memberId)).toBeUndefined()
})

test('a request that was decided in another tab leaves the queue', async () => {
  signIn(practitionerId)
  await visit('/pkg-circle/circles/exit-requests')
  const countWaiting = () => screen.queryAllByRole('button', { name: '同意退出' }).length
  await expect.poll(countWaiting).toBe(2)
  refundRequests.records[0].ownerStatus = 'rejected'
  await press('同意退出')
  await screen.findByText('该申请已处理')
  await expect.poll(countWaiting).toBe(1)
})

test('the second of two quick taps does not agree to the next request, which lies there by then', async () => {
  signIn(practitionerId)
  await visit('/pkg-circle/circles/exit-requests')
  const list = () => screen.queryAllByRole('button', { name: '同意退出' })
  await expect.poll(list).toHaveLength(2)
  fireEvent.click(list()[0], { detail: 1 })
  await expect.poll(list).toHaveLength(1)
  expect([2, 1].map((detail) => fireEvent.click(list()[0], { detail }))).toEqual([false, true])
})

test('a balance that cannot be read is not shown as nothing', async () => {
  signIn(readerId)
  refuseNext('GET /circle-refund/wallet', new Refusal('钱包维护中'))
  await visit('/pkg-circle/circles/my-refunds')
  await screen.findByText('暂未确认')
  screen.getByText('退款已完成')
})
