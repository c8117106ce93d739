import { refuseNext } from '@server/app'
import { readerId, stationMasterId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { fellows } from '@server/base/fellows'
import { switchesOf } from '@server/base/notifySwitches'
import { teamTasks } from '@server/business/operator/tasks'
import { operatorPlan } from '@server/business/partners/plans'
import { orders } from '@server/orders/orders'
import { callAs } from '@server/testing/callAs'
import { payWhatWaits } from '@server/testing/payWhatWaits'
import { screen, within } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { operatorPages } from '@/business/operator/links'
import { enrolPages } from '@/business/partners/notEnrolled'
import { currentPagePath, navigate } from '@/core/navigation/navigation'
import { cutRoad } from '@/testing/cutRoad'
import { answer, fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

vi.mock('@/ui/QrCode.vue', () => ({ default: () => null })) // there is no canvas here

const stationPanel = '/operator/station-master-panel'

test.each([
  ['/operator', '了解运营商', enrolPages.operator],
  [operatorPages.team, '了解运营商', enrolPages.operator],
  [operatorPages.dashboard, '了解详情并申请', enrolPages.operator],
  [stationPanel, '立即开通', enrolPages.station],
])('%s leads who has not enrolled to the enrolment', async (address, button, target) => {
  signIn()
  await visit(address)
  await press(button)
  await expect.poll(currentPagePath).toBe(target)
})

test('a payment that could not begin keeps its order, and a paid plan is not offered again', async () => {
  signIn()
  const stack = await visit(enrolPages.operator)
  await press(/同意/, 'checkbox')
  const listOrders = () => orders.records.filter(({ type }) => type === 'OPERATOR')

  const { data: unpaid } = await callAs(readerId, 'POST /shop/orders', {
    type: 'OPERATOR',
    targetId: operatorPlan.level,
  })
  refuseNext(`POST /shop/orders/${unpaid.id}/pay/native`, new Refusal('通道繁忙'))
  await press('确认开通运营商')
  await screen.findByText(/通道繁忙\s订单已安全保留/)
  await answer('我知道了')

  await press('确认开通运营商')
  await screen.findByText(/正在等待支付结果/)
  payWhatWaits()
  await expect.poll(currentPagePath, { timeout: 20_000 }).toBe(operatorPages.dashboard)
  expect(listOrders().map(({ status }) => status)).toEqual(['PAID'])

  await stack.back()
  expect((await screen.findByRole('button', { name: '确认续费运营商' })).getAttribute('aria-disabled')).toBe(
    'true',
  )
}, 40_000)

async function beginPayment(deed: string) {
  const stack = await visit(enrolPages.operator)
  await press(/同意/, 'checkbox')
  await press(`确认${deed}运营商`)
  await screen.findByText(/正在等待支付结果/)
  return stack
}

const isAgreed = () => screen.getByRole<HTMLInputElement>('checkbox', { name: /同意/ }).checked

test.each([
  ['开通', 'taps again', readerId],
  ['续费', 'taps again', stationMasterId],
  ['开通', 'comes back', readerId],
  ['续费', 'comes back', stationMasterId],
])('%s paid late: who %s is not sold a second term', async (deed, step, userId) => {
  signIn(userId)
  const stack = await beginPayment(deed)
  await press('取消')
  payWhatWaits()
  if (step === 'taps again') await press(`确认${deed}运营商`)
  else {
    await navigate(operatorPages.agreement)
    await expect.poll(currentPagePath).toBe(operatorPages.agreement)
    await stack.back()
  }
  await screen.findByRole('button', { name: '确认续费运营商' })
  await expect.poll(isAgreed).toBe(false)
  expect(orders.records.filter(({ type }) => type === 'OPERATOR').map(({ status }) => status)).toEqual([
    'PAID',
  ])
})

test('a visitor who wants to buy is led to sign in, with no failure over the form', async () => {
  await visit(enrolPages.operator)
  await press(/同意/, 'checkbox')
  await press('确认开通运营商')
  await expect.poll(currentPagePath).toMatch('/pkg-auth/login/index')
  expect(screen.queryByText('支付未发起')).toBeNull()
})

test('another account meets neither the payment nor the consent of the last', async () => {
  signIn()
  await beginPayment('开通')
  signIn(fellows[0].id)
  await expect.poll(() => screen.queryByText(/正在等待支付结果/)).toBeNull()
  expect(isAgreed()).toBe(false)
})

test('a task whose answer was lost is published once, also after a reload', async () => {
  signIn(stationMasterId)
  await visit(operatorPages.team)
  await press('团队任务', 'tab')
  await press('发布任务')
  await fill('任务标题', '腊八共读')
  await fill('目标值（人）', '5')
  await fill('截止日期', '2099-01-15')
  cutRoad('POST /station/operator-dashboard/team-tasks', 'back')
  await press(/^下发任务/)
  await screen.findByText(/网络/)

  await visit(operatorPages.team)
  await press(/^下发任务/)
  await screen.findByRole('heading', { name: '腊八共读' })
  expect(teamTasks.records.filter(({ title }) => title === '腊八共读')).toHaveLength(1)
})

test('a master marks a task as done on the panel', async () => {
  signIn(fellows[0].id)
  await visit(stationPanel)
  await press('标记完成')
  const card = screen.getByText('转发《论语》共读海报').closest('article')!
  await within(card).findByText('已完成')
  expect(within(card).queryByRole('button')).toBeNull()
})

test('an expired station has joined, and only an unpaid one is waited for', async () => {
  signIn(stationMasterId)
  await visit(operatorPages.invite)
  await press('邀请记录', 'tab')
  const groupOf = async (name: string) =>
    within((await screen.findByRole('heading', { name })).closest('section')!)
  ;(await groupOf('已加入（6）')).getByText('已到期')
  ;(await groupOf('待加入（1）')).getByText('守一养生站')
})

test('a failed reminder keeps the choice, and a sent one cannot be chosen again', async () => {
  signIn(stationMasterId)
  await visit(operatorPages.dormant)
  await press(/时雨学堂/, 'checkbox')
  refuseNext('POST /station/operator-dashboard/dormant/remind', new Refusal('服务繁忙'))
  await press('发送激活提醒')
  await screen.findByText('服务繁忙')
  await press('发送激活提醒')
  await screen.findByText('已向 1 位站长发送提醒')
  await press(/时雨学堂/, 'checkbox')
  await screen.findByText('今日已提醒，无需重复发送')
})

test('a switch that the server refuses goes back', async () => {
  signIn(stationMasterId)
  await visit(operatorPages.settings)
  const isOn = () => screen.getByRole('switch', { name: '团队事件通知' }).getAttribute('aria-checked')
  refuseNext('PUT /users/notify-settings', new Refusal('服务繁忙'))
  await press('团队事件通知', 'switch')
  await screen.findByText('服务繁忙')
  await expect.poll(isOn).toBe('true')
  await press('团队事件通知', 'switch')
  await screen.findByText('已同步')
  expect([isOn(), switchesOf(stationMasterId).operatorTeam]).toEqual(['false', false])
})
