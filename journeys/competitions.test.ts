import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { appAddress, openApp } from './openApp'
import { holdBeforeCamera, scan } from './scan'
import { button, fill, press, see } from './steps'

/** An option, several, or what fills the gap. The last is wrong. */
const answers = [
  ['癸卯'],
  ['丙寅'],
  ['壬午'],
  ['正官'],
  ['食神'],
  ['甲', '丙', '戊'],
  '亥',
  ['长生'],
  ['戌', '亥'],
  ['天上火'],
]

async function answerAll(page: Page) {
  for (const [index, answer] of answers.entries()) {
    await see(page, `第 ${index + 1} 题`)
    if (typeof answer === 'string') await fill(page, '答案', answer)
    else for (const option of answer) await page.getByLabel('选项').getByText(option, { exact: true }).click()
    await press(page, index < answers.length - 1 ? '下一题' : '交卷')
  }
  await press(page, '确认交卷')
}

test('a person registers, takes the quiz, sees how it went, opens the certificate and saves the poster', async () => {
  const page = await openApp('pkg-competition/home/index', { visitor: '13800000001' })
  await press(page, '立即报名：子平入门 · 随到随考')
  await press(page, '立即报名')
  await page.getByRole('checkbox').check()
  await press(page, '确认报名')
  await press(page, '查看赛事详情')
  await press(page, '开始答题')
  await answerAll(page)

  await see(page, /本轮排名 第 \d 名/)
  await see(page, /^90$/)
  await press(page, /第 10 题/)
  await see(page, '丙午、丁未为天河水')
  await press(page, '查看证书')
  await see(page, '晋级证书')

  await page.request.post(new URL('/api/v1/dev/competitions/7101/advance', appAddress).href)
  await press(page, '分享荣誉')
  await page.getByRole('img', { name: /荣誉海报/ }).waitFor()
  const saving = page.waitForEvent('download')
  await press(page, '保存到相册')
  expect(await scan(page, await (await saving).path())).toMatch(
    /pkg-competition\/detail\/index\?id=7101&inviterId=.+b101$/,
  )
})

test('staff check a finalist in by the code on the finalist’s screen, once', async () => {
  const finalist = await openApp('pkg-competition/detail/index?id=7104', { visitor: '13800000005' })
  await press(finalist, '查看线下场次与本人凭证 ›')
  await press(finalist, '查看本人凭证')
  await finalist.getByRole('img', { name: '二维码' }).waitFor()

  const staff = await openApp('pkg-competition/offline-detail/index?id=7104&roundId=7104-2', {
    visitor: '13800000013',
  })
  await press(staff, '工作人员扫码核销')
  await holdBeforeCamera(staff, await finalist.getByRole('article').screenshot())
  for (const outcome of ['核销成功，本凭证不能再次使用', '温知夏的凭证已核销']) {
    await press(staff, '扫码核销')
    await press(staff, '确认核销')
    await see(staff, outcome)
    await button(staff, '确认核销').waitFor({ state: 'hidden' })
  }

  await press(finalist, '刷新状态')
  await see(finalist, '已现场核销')
})
