import { merchantId, physicianId } from '@server/base/accounts'
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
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

test('somebody whose adding lost its answer is a member after the next tap', async () => {
  signIn(merchantId)
  await visit('/pkg-merchant/operators/index')
  await press('添加操作员')
  await fill('对方手机号（须已注册本平台）', '13800000005')
  cutRoad('POST /merchant-backend/members', 'back')
  await press('确认添加')
  await screen.findByText(/网络/)
  await press('确认添加')
  await screen.findByText('已添加操作员')
  expect(screen.queryAllByText('温知夏')).toHaveLength(1)
})
