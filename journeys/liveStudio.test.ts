import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { appAddress, openApp } from './openApp'
import { press, see } from './steps'

const title = '月令：一张盘的季节'
const api = (call: string) => new URL(`/api/v1${call}`, appAddress).href

async function announce(host: Page): Promise<string> {
  const [chooser] = await Promise.all([host.waitForEvent('filechooser'), press(host, /^上传直播封面/)])
  await chooser.setFiles({ name: 'cover.png', mimeType: 'image/png', buffer: await host.screenshot() })
  await see(host, '更换封面')
  await host.getByLabel('直播标题').fill(title)
  await host.getByLabel('直播介绍').fill('先定寒暖，再论强弱。')
  for (const name of ['OBS 电脑直播', '高清 720P', '全平台可见'])
    await host.getByRole('radio', { name }).click()
  await press(host, /去选择/)
  await host.getByRole('checkbox').first().click()
  await press(host, /^确认挂车/)

  await press(host, /^开播时间/)
  await host.getByLabel('选择日期').fill('2001-01-01')
  await host.getByLabel('选择时间').fill('20:00')
  await press(host, '创建直播间')
  await see(host, '开播时间必须晚于当前时间')
  await host.getByLabel('选择日期').fill('2099-01-01')
  await press(host, '创建直播间')
  await host.waitForURL(/obs\/index\?id=./)
  return new URL(host.url()).searchParams.get('id') ?? ''
}

test('a host announces a live, starts it when the encoder is there, runs it and ends it; a viewer books it and finds its replay', async () => {
  const host = await openApp('pkg-live/create/index', { visitor: '13800000002' })
  const id = await announce(host)
  const playEncoder = (answer: string) => host.request.post(api(`/dev/encoder/${id}`), { form: { answer } })

  const viewer = await openApp(`pkg-live/preview/index?id=${id}`, { visitor: '13800000001' })
  const [booking] = await Promise.all([viewer.waitForRequest('**/book'), press(viewer, '立即预约')])
  await see(viewer, '已预约')
  // The viewer speaks by the call of a room's own page.
  const headers = { authorization: booking.headers().authorization }
  const say = async (content: string) =>
    (
      await (
        await viewer.request.post(api(`/live/rooms/${id}/comment`), { headers, data: { content } })
      ).json()
    ).message

  await press(host, '重新检测推流')
  await see(host, '尚未检测到 OBS 推流')
  await playEncoder('connect')
  await host.route('**/start-obs', (route) => route.fetch().then(() => route.abort())) // its answer is lost
  await press(host, '确认画面正常并正式开播')
  await see(host, '直播已开始，观众正在路上')
  await see(host, /高清 · 剩余 12\d 分钟/)

  await say('冬天生的木，一定要火吗')
  await press(host, /冬天生的木/)
  await press(host, '禁言该用户')
  await press(host, '禁言')
  await see(host, /^已禁言$/)
  expect(await say('再问一句')).toBe('你已被主播禁言')
  await press(host, '禁言管理')
  await press(host, '解除禁言')
  await press(host, '解除')
  await see(host, '当前没有被禁言的用户')
  await press(host, '关闭')
  await press(host, /^商品/)
  await press(host, '开始讲解')
  await see(host, '讲解中')

  await playEncoder('disconnect')
  await host.goto(`${appAddress}pkg-live/obs/index?id=${id}`)
  await see(host, '推流连接已中断')
  await playEncoder('connect')
  await press(host, '进入控制台')
  await see(host, '冬天生的木')
  await host.evaluate(() => history.back())
  await press(host, '结束直播')
  await see(host, '直播数据')

  // The replay comes by itself; the desk has it made at once.
  await host.goto(api('/dev/desk'))
  const making = await host
    .locator('[data-task]', { hasText: title })
    .evaluateAll((tasks) => tasks.map((task) => task.dataset.task))
  for (const task of making)
    await host.request.post(api(`/dev/desk/${task}`), { form: { answer: 'approve' } })
  await host.goto(`${appAddress}pkg-live/end/index?id=${id}`)
  await press(host, '查看回放')
  await host.waitForURL(/replay-detail/)
  await viewer.goto(`${appAddress}pkg-live/replays/index`)
  await see(viewer, title)
}, 120_000)
