import { refuseNext } from '@server/app'
import { readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { callAs } from '@server/testing/callAs'
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import * as dialogs from '@/platform/dialogs'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const address = '/pkg-classics/companion/index?chapterId=4002-1'
const askEarlier = (chapterId: string) =>
  callAs(readerId, 'POST /classic/companion/chat', { chapterId, question: '学而时习之' })

async function ask(question: string) {
  await fill('就本章向伴读提问…', question)
  await press('发送')
}

test('the memory of the book comes back, and leaves the page only when the server has forgotten it', async () => {
  vi.spyOn(dialogs, 'confirm').mockResolvedValue(true)
  await askEarlier('4002-2')
  signIn()
  await visit(address)
  await screen.findByText('【其他章节的历史对话】 学而时习之')

  refuseNext('POST /classic/companion/reset', new Refusal('服务繁忙'))
  await press('清空对话')
  await screen.findByText('服务繁忙')
  screen.getByText(/已接续你与本书的共读记忆/)

  await press('清空对话')
  await screen.findByText('我是青禾，陪你读这章')
  await visit(address)
  await screen.findByRole('button', { name: '这一章主要讲了什么？' })
  expect(screen.queryByText(/共读记忆/)).toBeNull()
})

test('questions count down, and a refusal shows that another device has used up the rest', async () => {
  signIn()
  await visit(address)
  await screen.findByText('今日免费伴读剩余 10 次')
  await press('这一章主要讲了什么？')
  await screen.findByText('今日免费伴读剩余 9 次')

  for (let used = 1; used < 10; used++) await askEarlier('4003-1')
  await ask('再讲讲')
  await screen.findByText('今日免费伴读次数已用完')
  screen.getByText('今日免费伴读剩余 0 次')
})

test("a visitor's question stays in the field", async () => {
  const confirm = vi.spyOn(dialogs, 'confirm').mockResolvedValue(false)
  await visit(address)
  await ask('什么是仁')
  expect(confirm.mock.lastCall).toMatchObject([{ message: '登录后即可与青禾一起读书' }])
  screen.getByDisplayValue('什么是仁')
})
