import { markPaid, orders } from '@server/orders/orders'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { currentPagePath, goBack } from '@/core/navigation/navigation'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

async function backTo(address: string) {
  goBack()
  await expect.poll(currentPagePath).toBe(address)
}

test('one plan is ordered at a time, and the signature opens once it is paid', async () => {
  signIn()
  await visit('/pkg-workspace/brand/index')
  await press('开通会员 ¥98/月')
  await press('立即开通')
  await expect.poll(currentPagePath).toMatch(/paying.*amount=98/)
  await backTo('/pkg-workspace/pro/index')

  await press(/年卡/, 'radio')
  await press('立即开通')
  await screen.findByText('请先核对原待付档位，不重复创建另一档订单')
  const ordered = orders.records.filter(({ type }) => type === 'PRACTITIONER_PRO')
  expect(ordered).toHaveLength(1)

  markPaid(ordered[0], 'ALIPAY', 'trade')
  await press('立即开通')
  await screen.findByRole('button', { name: '续费 ¥898/年' })

  await backTo('/pkg-workspace/brand/index')
  await screen.findByText('改完记得保存')
  await fill('工作室名', ' 明理堂 ')
  await screen.findByRole('img', { name: '明理' })
  await press('保存落款')
  await screen.findByText('已保存')
})
