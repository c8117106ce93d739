import { refuseNext } from '@server/app'
import { geomancerId, practitionerId, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { creatorPartOf } from '@server/video/creatorSettings'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const followers = () => Number(screen.getByText('粉丝').previousElementSibling?.textContent)

test('a follow is counted at once, and taken back when it is refused', async () => {
  signIn()
  await visit(`/user/${geomancerId}`)
  await screen.findByText('粉丝')
  const before = followers()
  refuseNext(`POST /users/${geomancerId}/follow`, new Refusal('操作太频繁'))
  await press('关注')
  await screen.findByText('操作太频繁')
  expect(followers()).toBe(before)
  await press('关注')
  await screen.findByText('关注成功')
  expect(followers()).toBe(before + 1)
})

test('the lowest price is shown, and the question goes to the circle that is chosen', async () => {
  signIn()
  await visit(`/user/${geomancerId}`)
  await press(/付费咨询\s*50 金币起/)
  await press('杨公风水堂（80金币/次）')
  await expect
    .poll(currentPagePath)
    .toContain(`consult-ask?circleId=104&answererId=${geomancerId}&priceCoin=80`)
})

test('blocking takes away the way to write, and what the person has published', async () => {
  signIn()
  await visit(`/user/${practitionerId}`)
  await screen.findByRole('button', { name: '发私信' })
  await screen.findAllByText('文章', { selector: '.tag' })
  await press('更多操作')
  await press('拉黑')
  ;(await screen.findByText('拉黑', { selector: '.van-dialog *' })).click()
  await screen.findByText('内容暂不可见')
  await expect.poll(() => screen.queryByRole('button', { name: '发私信' })).toBeNull()
})

test('one’s own page offers editing, and neither following nor blocking', async () => {
  signIn()
  await visit(`/user/${readerId}`)
  await screen.findByRole('button', { name: '编辑资料' })
  expect(screen.queryByRole('button', { name: /^(关注|更多操作)$/ })).toBeNull()
})

test('what a person has switched off is not offered to others', async () => {
  Object.assign(creatorPartOf(geomancerId).privacy, { showFollowers: false, allowDm: false })
  signIn()
  await visit(`/user/${geomancerId}`)
  await screen.findByText('对方已关闭私信')
  expect(screen.queryByRole('button', { name: '发私信' })).toBeNull()
  expect(document.querySelector('.counts')?.textContent).toMatch(/^\d+ 关注\d+ 获赞$/)
})
