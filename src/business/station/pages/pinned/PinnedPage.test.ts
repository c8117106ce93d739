import { refuseNext } from '@server/app'
import { stationMasterId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { findStation } from '@server/business/partners/stations'
import { listSlots } from '@server/business/station/pins'
import { screen, within } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { stationPinnedApi } from '@/business/station/stationPinnedApi'
import { answer, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const listTitles = () => listSlots(findStation('9001')!, 'mall').map(({ content }) => content?.title)

async function openMall() {
  await visit('/pkg-operator/pinned-manage/index')
  return within(await screen.findByRole('region', { name: '商城主推位' }))
}

test('what is chosen fills the first empty slots, and neither a reload nor a refused save loses it', async () => {
  signIn(stationMasterId)
  const [first, second] = listTitles()
  const mall = await openMall()
  mall.getByRole('button', { name: `移除${first}` }).click()
  await mall.findByText(/1\/6/)
  mall.getAllByRole('button', { name: '添加主推位' }).at(-1)!.click()

  const rows = await screen.findAllByRole<HTMLButtonElement>('checkbox')
  expect(rows.find((row) => row.textContent?.includes(second!))?.disabled).toBe(true)
  const free = rows.filter(({ disabled }) => !disabled)
  const [one, other] = [free.at(-1)!, free.at(-2)!].map((row) => {
    row.click()
    return row.querySelector('.row-main b')?.textContent
  })
  await press('确认锁定（已选 2）')

  refuseNext('PUT /station-pinned/9001/batch', new Refusal('稍后再试'))
  await mall.findByText(/3\/6/)
  await (await openMall()).findByText(/3\/6/)
  await press('保存')
  await screen.findByText('稍后再试')
  await press('保存')
  await expect.poll(listTitles).toEqual([one, second, other, undefined, undefined, undefined])
})

test('what another device has pinned since is not replaced without a question', async () => {
  signIn(stationMasterId)
  const [first, second] = listTitles()
  const mall = await openMall()
  mall.getByRole('button', { name: `移除${first}` }).click()
  await mall.findByText(/1\/6/)

  const slots = listSlots(findStation('9001')!, 'mall')
  await stationPinnedApi.saveBatch(
    '9001',
    'mall',
    [slots[1], slots[0]].map((slot, slotIndex) => ({ ...slot, slotIndex })),
  )
  const shown = await openMall()
  await answer('用新的')
  await shown.findByText(/2\/6/)
  expect(listTitles().slice(0, 2)).toEqual([second, first])
  expect(screen.getByRole<HTMLButtonElement>('button', { name: '保存' }).disabled).toBe(true)
})
