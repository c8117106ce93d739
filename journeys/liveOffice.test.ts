import { expect, test } from 'vitest'
import { openApp } from './openApp'
import { press, see } from './steps'

const host = { visitor: '13800000002' }

test('a host calls a live off, reads the figures of another, and answers a review', async () => {
  const page = await openApp('pkg-live/manage/index', host)
  const calledOff = page.getByRole('article').filter({ hasText: '连线看盘' })
  await calledOff.getByRole('button', { name: '删除' }).click()
  await page.getByRole('dialog').getByRole('button', { name: '删除' }).click()
  await see(page, '已删除')
  await page.reload()
  const held = page.getByRole('article').filter({ hasText: '十神入门' })
  await held.waitFor()
  expect(await calledOff.count()).toBe(0)

  await held.getByRole('button', { name: '数据复盘' }).click()
  await see(page, /较上场 \+18\.5%/)
  await see(page, /共 2680 金币/)
  await page.getByRole('tab', { name: '流量分析' }).click()
  await see(page, '在线人数达到峰值 735 人')

  await page.goto(page.url().replace(/analytics.*/, 'reviews/index'))
  const review = page.getByRole('article').filter({ hasText: '板书的字偏小' })
  await review.getByRole('button', { name: '回复' }).click()
  await page.getByLabel('回复内容').fill('下一讲换大字。')
  await press(page, '发布回复')
  await see(page, '回复已发布')
  await page.reload()
  await page.getByRole('tab', { name: '已回复' }).click()
  await review.getByText('下一讲换大字。').waitFor()
})
