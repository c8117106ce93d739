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

test('a host on a bad line keeps the list of lives, and gets rid of one whose deletion seemed to fail', async () => {
  const page = await openApp('pkg-live/manage/index', { visitor: '13800000008' })
  const room = page.getByRole('article').filter({ hasText: '勤礼碑' })
  await room.waitFor()

  await page.route('**/live/**', (route) => route.abort())
  await room.getByRole('button', { name: '开始直播' }).click()
  const lookedAgain = page.waitForEvent('requestfailed', (request) => request.url().includes('my-rooms'))
  await press(page, '开播')
  await lookedAgain
  await page.unroute('**/live/**')

  await page.route('**/live/rooms/6017', (route) => route.fetch().then(() => route.abort()), { times: 1 })
  async function askToDelete() {
    await room.getByRole('button', { name: '删除' }).click()
    await page.getByRole('dialog').getByRole('button', { name: '删除' }).click()
  }
  const lost = page.waitForEvent('requestfailed', (request) => request.method() === 'DELETE')
  await askToDelete()
  await lost
  await askToDelete()
  await see(page, '你的第一场直播，就差一个开始')
})

test('unsaved settings and an unsent reply outlast a reload', async () => {
  const page = await openApp('pkg-live/settings/index', host)
  await page.getByLabel('直播间简介').fill('每周六晚，一起读盘。')
  await see(page, '修改尚未保存')
  await page.reload()
  expect(await page.getByLabel('直播间简介').inputValue()).toBe('每周六晚，一起读盘。')
  await press(page, '保存设置')
  await see(page, '设置已保存')
  expect(await page.getByText('修改尚未保存').count()).toBe(0)

  await page.goto(page.url().replace('settings', 'reviews'))
  const answer = page
    .getByRole('article')
    .filter({ hasText: '例子太快' })
    .getByRole('button', { name: '回复' })
  await answer.click()
  await page.getByLabel('回复内容').fill('下一讲放慢些。')
  await page.reload()
  await answer.click()
  expect(await page.getByLabel('回复内容').inputValue()).toBe('下一讲放慢些。')
})
