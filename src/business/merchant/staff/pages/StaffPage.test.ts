import { merchantId, physicianId } from '@server/base/accounts'
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { cutRoad } from '@/testing/cutRoad'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

vi.mock('@/platform/dialogs', async (load) => ({ ...(await load<object>()), confirm: async () => true }))

test('somebody whose removal lost its answer leaves the list all the same', async () => {
  signIn(merchantId)
  await visit('/pkg-merchant/operators/index')
  await screen.findByText('叶半夏')
  cutRoad(`DELETE /merchant-backend/members/${physicianId}`, 'back')
  await press(/^移除/)
  await screen.findByText(/网络/)
  await expect.poll(() => screen.queryByText('叶半夏')).toBeNull()
})
