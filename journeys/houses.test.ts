import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, signIn } from './openApp'
import { press, see } from './steps'

const floorPlan = `<svg xmlns="http://www.w3.org/2000/svg" width="400" height="300" fill="none" stroke="black">
  <path stroke-width="5" d="M30 30h340v240H30zM170 30v90m0 40v110M30 150h90m150-120v110h100M270 270v-80h100"/></svg>`

async function drag(page: Page, from: [number, number], to: [number, number]) {
  const { x, y, width, height } = (await page.locator('.stage').boundingBox())!
  await page.mouse.move(x + width / 2 + from[0], y + height / 2 + from[1])
  await page.mouse.down()
  await page.mouse.move(x + width / 2 + to[0], y + height / 2 + to[1], { steps: 3 })
  await page.mouse.up()
}

test('a person lays the plate over a floor plan, saves the measurement and finds it again', async () => {
  const page = await openApp('paipan/lijichi')
  await page.getByRole('textbox', { name: '客户名称' }).fill('林宅')
  await press(page, /选择山向/)
  await page.getByRole('radio', { name: '子山午向' }).click()
  await press(page, '创建立极尺')
  await press(page, '右转')
  await see(page, '182°')
  await page.locator('.stage').hover()
  await drag(page, [0, -100], [100, 0])
  await see(page, /^27[12](\.\d)?°$/)

  const sent: string[] = []
  page.on('request', (request) => request.postDataBuffer()?.includes('<svg') && sent.push(request.url()))
  const choosing = page.waitForEvent('filechooser')
  await press(page, '上传')
  await (await choosing).setFiles({
    name: 'plan.svg',
    mimeType: 'image/svg+xml',
    buffer: Buffer.from(floorPlan),
  })
  await press(page, '放大户型图')
  await drag(page, [0, 0], [30, -21])
  await press(page, '左转')
  const plan = page.getByRole('img', { name: '户型图' })
  await plan.and(page.locator('[style*="rotate(-4deg) scale(1.1)"]')).waitFor()
  expect(await plan.getAttribute('style')).toMatch(/translate\((29|30)[\d.]*px, -2[01][\d.]*px\)/)
  await press(page, '笔记')
  await page.getByRole('textbox', { name: '勘测笔记' }).fill('门前有水')
  await press(page, '完成')
  await press(page, '保存')
  await see(page, '已保存到历史记录')
  expect(sent).toEqual([])

  await press(page, '返回')
  await press(page, '排盘记录')
  await page.getByText('门前有水').click()
  await see(page, /^27[12](\.\d)?°$/)
  await press(page, '玄空飞星')
  await see(page, /运 子山午向 下卦/)
})

test('a visitor casts the flying stars of a house, signs in and gets to its report', async () => {
  const page = await openApp('paipan/xuankong')
  await press(page, '开始排盘')
  await see(page, '请先选择山向')
  await press(page, /选择山向/)
  await press(page, '确定')
  await page.getByRole('tab', { name: '替卦' }).click()
  await press(page, '开始排盘')
  await page.locator('[data-palace="9"]').click()
  await see(page, /^离宫 · 山星\d/)
  await press(page, '关闭')

  await press(page, /生成云竹宅书/)
  await signIn(page)
  await see(page, /运 壬山丙向 替卦/)
  await press(page, /生成云竹宅书/)
  await page.waitForURL(/ai-report\?recordId=/)
})

test('a visitor guesses a case, signs in without losing the guess, and reveals the answer', async () => {
  const page = await openApp('paipan/cases')
  await page.getByRole('searchbox').fill('漆器')
  await page.keyboard.press('Enter')
  await see(page, '共 1 例')
  await press(page, /某漆器作坊主人/)
  await page.getByRole('textbox', { name: '婚姻' }).fill('夫宫逢冲，恐有离合')
  await press(page, '公布答案')
  await press(page, '去登录')
  await signIn(page)
  await press(page, '公布答案')
  await see(page, /你断了 1 项/)
  await page.getByRole('dialog').getByRole('button', { name: '公布答案' }).click()
  await see(page, /四年后因长期两地而离婚/)

  await page.reload()
  await see(page, '夫宫逢冲，恐有离合')
  expect(await page.getByRole('textbox').count()).toBe(0)
  await press(page, '用八字视角起这一盘')
  await see(page, /案例库中有 \d 个同类八字/)
})

test.for([
  ['ZIWEI', '紫微视角', /某餐饮业者.*戊申年五月三十 子时/s],
  ['MINGLI', '命理研习', /年柱\s*戊申\s*月柱\s*戊午\s*日柱\s*丙寅\s*时柱\s*戊子/],
] as const)('a case born at midnight is the same birth in the tool of %s', async ([method, view, chart]) => {
  const page = await openApp(`pkg-paipan/cases/detail?id=513&method=${method}`)
  await press(page, `用${view}起这一盘`)
  await expect.poll(() => page.locator('[data-path$="/result"]').textContent()).toMatch(chart)
})

test('a reader submits a case over a reload, and finds it in the library after its review', async () => {
  const page = await openApp('paipan/cases/submit', { visitor: '13800000001' })
  await page.getByRole('textbox', { name: '称呼' }).fill('某茶农')
  await page.getByRole('textbox', { name: '事业' }).fill('种茶三十年')
  await press(page, '添加一条大事')
  await page.getByRole('textbox', { name: '大事' }).fill('承包茶山')
  await page.getByRole('textbox', { name: '年份' }).fill('')
  await page.getByRole('checkbox').check()
  await see(page, '请填写年份')

  await page.reload()
  await page.getByRole('textbox', { name: '年份' }).fill('2015')
  const sending = page.waitForResponse(/\/bazi-cases$/)
  await press(page, '提交投稿')
  const { id } = (await (await sending).json()).data
  await see(page, /质量评级：基础档/)
  await page.request.post(new URL(`/api/v1/dev/desk/case-${id}`, page.url()).href, {
    form: { answer: 'approve' },
  })
  await page.getByRole('dialog').getByRole('button').click()
  await see(page, '某茶农')
})
