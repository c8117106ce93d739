import { classicistId } from '@server/base/people'
import { screen, waitFor } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { cutRoad } from '@/testing/cutRoad'
import { press } from '@/testing/fill'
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
