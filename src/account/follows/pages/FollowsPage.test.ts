import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

test('who is unfollowed among the followers leaves the other tab too', async () => {
  signIn()
  await visit('/mine/follows?tab=followers')
  await press('互相关注')
  await screen.findByRole('tab', { name: /关注\s*3/ })
  screen.getByText('沈砚秋')
  await press(/^关注/, 'tab')
  await screen.findByText('陆知白')
  expect(screen.queryByText('沈砚秋')).toBeNull()
})
