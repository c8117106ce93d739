import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { keepAlipayShut, payAtCashier } from './cashier'
import { appAddress, openApp, openPage } from './openApp'
import { button, fill, press, see } from './steps'

const visitor = '13800000002'
const chapter = (page: Page, name: string) => page.getByRole('textbox', { name })

/** From a chart on the screen to the draft of its report's first chapter. */
async function draftFromChart(page: Page, title: string): Promise<string> {
  await press(page, /^生成报告/)
  await button(page, 'AI 起草').first().click()
  await see(page, 'AI 初稿')
  return chapter(page, title).inputValue()
}

test('a practitioner delivers the report of a chart; the client reads, asks and prints', async () => {
  const page = await openApp('pkg-workspace/brand/index', { visitor })
  await fill(page, '工作室名', '明理堂')
  await fill(page, '印章字', '明理')
  await press(page, '保存落款')
  await see(page, '已保存')

  await openPage(page, '/pkg-paipan/bazi/index')
  await fill(page, '姓名', '林清和')
  await press(page, '开始排盘')
  expect(await draftFromChart(page, '格局总述')).toContain('丙火生于子月')

  const advice = '宜教书。'.repeat(300)
  await fill(page, '事业财运', advice)
  await page.reload()
  expect(await chapter(page, '事业财运').inputValue()).toBe(advice)
  await page.evaluate(() => history.back())
  await see(page, '放弃本页修改')
  await page.keyboard.press('Escape')

  await press(page, '预览')
  await page.getByRole('img', { name: '明理' }).waitFor()
  await page.goBack()
  await press(page, '定稿并生成交付链接')
  await press(page, '仍要交付')
  const link = await page.getByText(/shared\/index\?token=/).innerText()

  const client = await openApp(link.replace(appAddress, ''))
  await see(client, '受测人：林清和')
  await fill(client, '你的问题', '事业上适合做什么？')
  await press(client, '发送')
  await see(client, /老师在「事业财运」里写道/)

  await client.evaluate(() => {
    window.print = () => document.body.setAttribute('data-printed', '')
  })
  await press(client, '打印 / 存为 PDF')
  await client.locator('[data-printed]').waitFor()
  // All of it goes onto paper, not only what fits a screen, and nothing that is there to be pressed.
  const sheets = (await client.pdf({ preferCSSPageSize: true })).toString('latin1').match(/\/Type \/Page\b/g)
  expect(sheets?.length).toBeGreaterThan(1)
  await client.emulateMedia({ media: 'print' })
  expect(await client.getByRole('button').count()).toBe(0)
  await client.emulateMedia({ media: 'screen' })

  await press(page, '撤回交付')
  await press(page, '确认')
  await see(page, '已撤回')
  await client.reload()
  await see(client, '报告不存在或已被撤回')
})

test('who has paid for the membership comes back to the workspace, and writes a report by hand', async () => {
  const page = await openApp('pkg-workspace/pro/index', { visitor: '13800000001' })
  await keepAlipayShut(page)
  await press(page, '立即开通')
  await button(page, '重新打开支付宝').waitFor()
  await payAtCashier(page, '付款')
  await see(page, /专业版 · 剩/)

  await press(page, '报告')
  await press(page, '新建')
  await fill(page, '客户称呼', '林先生')
  await press(page, '创建并编辑')
  await fill(page, '格局总述', '此造身弱，喜水。')
  await press(page, '改成客户口径')
  await press(page, '开始改写')
  await expect.poll(() => chapter(page, '格局总述').inputValue()).toMatch(/^您身弱，喜水。/)
})

test.each([
  ['ziwei', '格局总述', /命立.宫/],
  ['qizheng', '格局总述', /命度在.宿/],
  ['hepan', '合婚总论', /两盘合看得 \d+ 分/],
])('a chart of %s is drafted from its own board', async (tool, title, words) => {
  const { pages } = await import(`../src/charts/${tool}/pages.ts`)
  const result = `pkg-paipan/${tool}/result`
  const page = await openApp(`${result}?${pages[result].example.query}`, { visitor })
  expect(await draftFromChart(page, title)).toMatch(words)
})
