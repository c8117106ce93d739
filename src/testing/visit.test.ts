import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { confirm } from '@/platform/dialogs'
import { press } from './fill'
import { visit } from './visit'

test.each(['删除地址', '取消订单'])(
  'each test of a file sees its own question, and no older one: %s',
  async (title) => {
    await visit('/pkg-auth/login/index')
    expect(screen.queryByText(/删除地址|取消订单/)).toBeNull()
    const answer = confirm({ title, message: '此操作不可恢复', confirmText: '继续' })
    await screen.findByText(title)
    await press('继续')
    expect(await answer).toBe(true)
  },
)
