import { refuseNext } from '@server/app'
import { readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { finishTask, tasks } from '@server/base/later'
import { purchases } from '@server/payments/apple/purchases'
import { callAs } from '@server/testing/callAs'
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

test('a complaint begins with what it is about, and is answered', async () => {
  signIn()
  await visit(`/feedback?type=complaint&source=${encodeURIComponent('课程')}&reference=1001`)
  await screen.findByDisplayValue('关于课程（1001），我需要投诉/反馈：')
  await press('提交反馈')
  await screen.findByText('提交成功')
  for (const task of tasks.records.values()) finishTask(task)
  await press('查看处理记录')
  await screen.findByText(/投诉已受理/)
})

test.each([false, true])(
  'feedback without an answer is there once, after a reload: %s',
  async (isReloaded) => {
    const count = async () => (await callAs(readerId, 'GET /users/feedback/history')).data.length
    const before = await count()
    cutRoad('POST /users/feedback', 'back')
    signIn()
    const stack = await visit('/feedback')
    await press('功能异常', 'radio')
    await fill('详细描述', '朗读停在第二段')
    await press('提交反馈')
    await vi.waitFor(async () => expect(await count()).toBe(before + 1))
    if (isReloaded) await stack.restart()
    await press('提交反馈')
    await screen.findByText('提交成功')
    expect(await count()).toBe(before + 1)
  },
)

const call = 'POST /apple-iap/purchases/IAP/T1/feedback'

async function askAboutPurchase() {
  purchases.records.push({
    kind: 'IAP',
    recordId: 'T1',
    userId: readerId,
    originUserId: readerId,
    ledgerScope: 'PRODUCTION',
  })
  signIn()
  await visit('/feedback?purchaseKind=IAP&purchaseId=T1')
  await fill('详细描述', '买多了')
  await press('提交反馈')
}

async function expectOneTicket() {
  await screen.findByText(/工单定位码/)
  expect((await callAs(readerId, 'GET /apple-iap/purchase-feedback')).data.records).toHaveLength(1)
}

test('after-sales whose answer was lost is found among the tickets', async () => {
  cutRoad(call, 'back')
  await askAboutPurchase()
  await expectOneTicket()
})

test('after-sales that may not have arrived is sent again under its id', async () => {
  cutRoad(call, 'there')
  await askAboutPurchase()
  await screen.findByText(/原反馈结果待核/)
  await press('提交反馈')
  await expectOneTicket()
  const [first, second] = vi
    .mocked(fetch)
    .mock.calls.filter(([address]) => String(address).endsWith('/T1/feedback'))
    .map(([, options]) => options?.body)
  expect(second).toBe(first)
})

test('a second text about the same purchase outlives a reload, and is not told as sent', async () => {
  await askAboutPurchase()
  await expectOneTicket()
  await press('继续反馈')
  await fill('详细描述', '还有一事')
  await visit('/feedback?purchaseKind=IAP&purchaseId=T1')
  await screen.findByDisplayValue('还有一事')
  expect(screen.queryByText('提交成功')).toBeNull()
})

test('a refusal frees the form', async () => {
  refuseNext(call, new Refusal('请换一种说法'))
  await askAboutPurchase()
  await screen.findByText('请换一种说法')
  expect(JSON.stringify({ ...localStorage })).not.toContain('PENDING')
})
