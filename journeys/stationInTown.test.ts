import { expect, onTestFinished, test, vi } from 'vitest'
import { appAddress, openApp } from './openApp'
import { holdBeforeCamera } from './scan'
import { button, fill, press, see } from './steps'

/** A ticket holds on its day only, so the phones and the server all live on tomorrow's morning in Beijing. */
const day = new Date(Date.now() + 32 * 3_600_000).toISOString().slice(0, 10)
const morning = new Date(`${day}T10:00:00+08:00`)

async function openPhone(visitor: string, address: string) {
  const page = await openApp('', { visitor })
  await page.clock.setSystemTime(morning)
  await page.goto(appAddress + address)
  return page
}

test('a course is scheduled, its ticket is scanned at the door, and the roster shows the arrival', async () => {
  vi.useFakeTimers({ now: morning, toFake: ['Date'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  const title = '《中庸》首章：天命之谓性'

  const manager = await openPhone('13800000013', 'pkg-offline/manage/index')
  await manager.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await press(manager, '课程排期', 'link')
  await press(manager, '＋ 新建')
  await fill(manager, '课程名称', title)
  await fill(manager, '名额', '8')
  await fill(manager, '上课地点', '明伦堂')
  await manager.getByLabel('上课日期').fill(day)
  await manager.getByLabel('开始时间').fill('15:00')
  await manager.reload()
  await press(manager, '提交审核')
  await button(manager, /提交审核|提交中/).waitFor({ state: 'hidden' })

  const reviewer = await manager.context().newPage()
  await reviewer.goto(new URL('/api/v1/dev/desk', appAddress).href)
  await reviewer.locator('article', { hasText: title }).getByRole('button').first().click()
  await reviewer.locator('article', { hasText: title }).waitFor({ state: 'detached' })
  await reviewer.close()

  const learner = await openPhone('13800000001', 'pkg-offline/stations/index')
  await learner.getByText('白鹿书院').first().click()
  await learner.getByText(title).last().click()
  await press(learner, /立即报名/)
  await press(learner, '确认报名')
  const code = learner.getByRole('img', { name: '二维码' })
  await code.waitFor()
  await learner.getByText('报名成功').waitFor({ state: 'hidden' }) // the message lies over the code
  const ticket = await code.screenshot()

  await manager.goto(`${appAddress}pkg-offline/manage-checkin/index?stationId=9808`)
  await press(manager, /切换场次/)
  await manager.getByText(`· ${title}`).click()
  await see(manager, '0/1 已到店')
  await holdBeforeCamera(manager, ticket)
  await press(manager, '扫码核销')
  await see(manager, /核销成功|无法核销/)
  expect(await manager.locator('.gate-panel').innerText()).toContain('核销成功')

  await see(learner, '签到成功，请入座')
  await learner.goBack()
  await see(learner, '我的报名')
  await learner.goBack()
  await press(learner, '写评价')
  await press(learner, '5 星', 'radio')
  await fill(learner, '评价内容', '三句话讲了两个钟头，没有一句多余。')
  await press(learner, '提交评价')
  await see(learner, /没有一句多余/)

  await press(manager, '查看名单')
  await press(manager, '导出名单')
  await see(manager, '名单已复制')
  const roster = await manager.evaluate(() => navigator.clipboard.readText())
  expect(roster.split('\r\n').slice(1)).toEqual([
    expect.stringMatching(`^"1",".+","已到店","[^"]+","[^"]+","${title}"`),
  ])
})
