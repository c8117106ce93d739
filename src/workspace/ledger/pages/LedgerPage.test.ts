import { poetId } from '@server/base/accounts'
import { handEntries } from '@server/workspace/ledger/income'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const listAmounts = () =>
  handEntries.records.filter(({ userId }) => userId === poetId).map(({ amount }) => amount)

async function write(amount: string) {
  await fill('服务名目', '起名')
  await fill('金额（元）', amount)
  await press('保存')
}

test('an entry that is corrected after a lost answer stands once, and the next one beside it', async () => {
  signIn(poetId)
  await visit('/pkg-workspace/ledger/index')
  await press('记一笔')
  await write('0')
  await screen.findByText('请填正确金额')
  cutRoad('POST /practitioner/ledger', 'back')
  await write('5')
  await screen.findByText(/网络连接失败/)
  await write('0.5')
  await screen.findByRole('button', { name: '删除起名' })
  await press('记一笔')
  await write('0.5')
  await expect.poll(listAmounts).toEqual([0.5, 0.5])

  const listRemovable = () => screen.getAllByRole('button', { name: '删除起名' })
  await expect.poll(() => listRemovable().length).toBe(2)
  listRemovable()[0].click()
  await press('删除')
  await expect.poll(() => listRemovable().length).toBe(1)
})
