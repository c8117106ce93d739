import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { meihuaHistoryStore } from '@/charts/meihua/meihuaHistory'
import { press } from '@/testing/fill'
import { visit } from '@/testing/visit'
import './MeihuaInputPage.vue' // otherwise loaded when it is opened

test('a list that a slip has cleared comes back, with what was pinned', async () => {
  for (const matter of ['远行', '旧砚']) {
    meihuaHistoryStore.save({ matter, dateText: '', guaText: '', params: {} })
  }
  meihuaHistoryStore.togglePin([meihuaHistoryStore.load()[1].id])
  const before = meihuaHistoryStore.load()

  await visit('/pkg-paipan/meihua/index')
  const [, button] = await screen.findAllByRole('button', { name: '排盘记录' })
  button.click()
  await press('清空')
  expect(meihuaHistoryStore.load()).toEqual([])
  await press('恢复记录')
  expect(meihuaHistoryStore.load()).toEqual(before)
  await screen.findByText('远行')
})
