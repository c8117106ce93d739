import { classicistId, newcomerId, poetId } from '@server/base/people'
import { callAs } from '@server/testing/callAs'
import { screen, waitFor } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

test('a graduation whose answer is lost is still celebrated', async () => {
  signIn()
  await visit('/pkg-mine/mentorship/index')
  cutRoad('POST /mentorship/graduate', 'back')
  await press('申请出师')
  await screen.findByText('学成出师')
  await screen.findByText('我还没有师父')
})

test('an invitation is not left for the next account to hand out', async () => {
  signIn()
  await visit('/pkg-mine/mentorship/index')
  await press('发起招徒')
  await screen.findByText('复制招徒链接')
  signIn(classicistId)
  await waitFor(() => expect(screen.queryByText('复制招徒链接')).toBeNull())
})

test('an acceptance whose answer was lost is done on the second tap', async () => {
  const { data } = await callAs(poetId, 'POST /mentorship/invite')
  signIn(newcomerId)
  await visit(`/pkg-mine/mentorship/accept?token=${data.inviteToken}`)
  cutRoad('POST /mentorship/accept', 'back')
  await press('拜师')
  await screen.findByText(/网络/)
  await press('拜师')
  await screen.findByText(/^已拜/)
  expect((await callAs(poetId, 'GET /mentorship/my-disciples')).data.disciples).toHaveLength(1)
})

test('a pledge that is half written outlives a reload', async () => {
  const { data } = await callAs(poetId, 'POST /mentorship/invite')
  const address = `/pkg-mine/mentorship/accept?token=${data.inviteToken}`
  signIn(newcomerId)
  await visit(address)
  await fill('拜师寄语（选填）', '愿承师教')
  await visit(address)
  await screen.findByDisplayValue('愿承师教')
})
