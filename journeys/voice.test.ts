import { expect, test } from 'vitest'
import { openApp, openPage } from './openApp'
import { press } from './steps'

test('a voice session is held, rated and listed, and its minute is counted', async () => {
  const page = await openApp('pkg-agent/agent/yunzhu-devices', { visitor: '13800000001' })
  await page.getByText('还剩 26 分钟').waitFor()
  await openPage(page, '/pkg-agent/agent/yunzhu-voice')
  await press(page, '开始')
  await page
    .getByRole('timer')
    .filter({ hasNotText: /00:0[01]/ })
    .waitFor()
  await press(page, '挂断')
  await page.getByText('本次通话已结束。按语音服务记录的时长').waitFor()
  await press(page, '有帮助')
  await page.getByText('谢谢反馈').waitFor()
  await press(page, '在云竹硬件上继续')
  await page.getByText(/已交给云竹硬件 …7K4M/).waitFor()

  await press(page, '记录')
  expect(await page.locator('.record-row').first().innerText()).toMatch(/广场角色\s+已结束.*\d秒/s)
  await openPage(page, '/pkg-agent/agent/yunzhu-devices')
  await page.getByText('还剩 25 分钟').last().waitFor()
  await page
    .getByText(/正在接着聊/)
    .last()
    .waitFor()
})

test('a device is paired by the code that it announces, and given to somebody else', async () => {
  const giver = await openApp('pkg-agent/agent/yunzhu-devices', { visitor: '13800000004' })
  await giver.getByRole('textbox').fill('482')
  await press(giver, '绑定新设备')
  await giver.getByText('请输入完整的绑定码或设备播报的激活码').waitFor()
  await giver.getByRole('textbox').fill('482916')
  await press(giver, '绑定新设备')
  await press(giver, '转赠')
  const code = await giver.getByText(/^ZZ-/).innerText()

  const receiver = await openApp('pkg-agent/agent/yunzhu-devices', { visitor: '13800000005' })
  await receiver.getByRole('textbox').fill(code)
  await press(receiver, '接收转赠')
  await receiver.getByText('云竹硬件 · 尾号 5T6B').waitFor()
  await giver.reload()
  await giver.getByText('还没有绑定设备').waitFor()
})

test('on an iPhone, minutes and the membership come through the App Store', async () => {
  const page = await openApp('pkg-agent/agent/yunzhu-voice-topup', {
    visitor: '13800000006',
    platform: 'ios',
  })
  const buy = (price: string) => press(page, `通过 Apple 购买 ${price}`)
  await press(page, '30分钟')
  await buy('¥18.00')
  await page.locator('.ledger-head').getByText('30', { exact: true }).waitFor()
  await openPage(
    page,
    '/pkg-agent/agent/yunzhu-voice-topup?returnVoiceScene=report_dialogue&returnVoiceContextId=r2',
  )
  await buy('¥9.90')
  await page
    .locator('.apple')
    .filter({ hasText: '选定报告' })
    .getByText(/购买已成功|测试交付已完成/)
    .waitFor()
  await openPage(page, '/pkg-agent/agent/yunzhu-member')
  await buy('¥68.00')
  await page.getByText('会员有效期至').waitFor()
})
