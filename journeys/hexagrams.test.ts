import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { openApp, signIn } from './openApp'
import { askForReport, press, see } from './steps'

/** The lines of all figures in this place, in words. */
const readFigures = (page: Page, place: string) =>
  page
    .locator(place)
    .filter({ visible: true })
    .evaluate((element) => [...element.querySelectorAll('.hex-figure')].map(({ ariaLabel }) => ariaLabel))

async function chooseMethod(page: Page, name: string) {
  await press(page, /^起卦方式/)
  await page.getByRole('radio', { name }).click()
}

async function signInForReport(page: Page) {
  await press(page, /生成云竹卦书/)
  await press(page, '去登录')
  await signIn(page)
}

test('观梅 and 牡丹 come out as the book has them, and are found again', async () => {
  const page = await openApp('paipan/meihua')
  const examples = [
    // 辰年十二月十七日申时：泽火革，初爻变咸，互见乾巽。
    ['观梅', new Date(1989, 0, 24, 16), '腊月十七', ['泽火革', '天风姤', '泽山咸'], '初'],
    // 巳年三月十六日卯时：天风姤，五爻动，变鼎，互见重乾。
    ['牡丹', new Date(1989, 3, 21, 6), '三月十六', ['天风姤', '乾为天', '火风鼎'], '五'],
  ] as const
  for (const [matter, moment, lunarDate, names, line] of examples) {
    await page.clock.setFixedTime(moment)
    await press(page, '回到此刻')
    await page.getByRole('textbox', { name: '事项内容' }).fill(matter)
    await press(page, '开始排盘')
    for (const text of [lunarDate, `动爻在${line}爻`, '用克体 · 大凶']) await see(page, text)
    expect((await page.locator('.figures b').allTextContents()).slice(0, 3)).toEqual(names)
    await press(page, '保存')
    await see(page, '已保存到排盘记录')
    await press(page, '返回')
    await page.locator('.figures').waitFor({ state: 'detached' })
  }
  await press(page, '排盘记录')
  await press(page, /观梅/)
  await see(page, '本卦 · 泽火革')
  await page.goBack()
  await page.getByRole('button', { name: '排盘记录' }).first().click()
  await page.getByPlaceholder('搜索事项 / 卦名').fill('火风鼎')
  await press(page, /牡丹/)
  await see(page, '本卦 · 天风姤')
})

test('a reworded question and its hexagram outlast a reload and a sign-in, and the report answers it', async () => {
  const page = await openApp('paipan/meihua')
  await chooseMethod(page, '自动起卦')
  await press(page, '开始排盘')
  const drawn = await readFigures(page, '.figures')
  await press(page, '修改事项')
  await page.getByRole('dialog').getByRole('textbox').fill('旧砚可寻回否')
  await press(page, '确定')
  await page.waitForURL((address) => decodeURIComponent(address.search).includes('旧砚'))
  await page.reload()
  await signInForReport(page)
  expect(await readFigures(page, '.figures')).toEqual(drawn)
  expect(await askForReport(page, 'meihua')).toMatchObject({
    matter: '旧砚可寻回否',
    mode: 'auto',
    plusHour: false,
  })
})

test('six tosses stay the same hexagram through a reload, a sign-in, the report and the history', async () => {
  const page = await openApp('paipan/liuyao')
  await page.emulateMedia({ reducedMotion: 'no-preference' }) // the coins spin
  await page.clock.setFixedTime(new Date(2026, 11, 7, 10, 58))
  await press(page, '回到此刻')
  await page.getByRole('textbox', { name: '事项内容' }).fill('书院聘讲席')
  await chooseMethod(page, '在线摇卦')
  for (let line = 0; line < 6; line++) {
    await press(page, '摇动铜钱')
    await press(page, '停下铜钱')
  }
  const kinds = await page.locator('.toss li > :last-child').allTextContents()
  const coins = kinds.map((kind) => 6 + ['老阴', '少阳', '少阴', '老阳'].indexOf(kind)).join()
  await press(page, '开始排盘')
  const readPlate = () => page.locator('.plate:has(.names)').filter({ visible: true }).textContent()
  const plate = await readPlate()

  await page.reload()
  await signInForReport(page)
  expect(await readPlate()).toBe(plate)
  expect(await askForReport(page, 'liuyao')).toMatchObject({
    matter: '书院聘讲席',
    method: 'coin',
    coins,
    minute: 58,
  })
  await page.goBack()
  expect(await readPlate()).toBe(plate)

  await press(page, '返回')
  await see(page, '点击重看卦盘')
  await press(page, '排盘记录')
  await see(page, '起卦记录')
  await press(page, /书院聘讲席/)
  expect(await readPlate()).toBe(plate)
  await press(page, /青龙/)
  await see(page, '爻辞断语')
})

test('a xiaochengtu drawn by chance is one record, and leads on to the coins', async () => {
  const page = await openApp('paipan/xiaochengtu')
  await chooseMethod(page, '在线摇卦')
  await press(page, '开始排盘')
  const board = await readFigures(page, '.nine')
  await page.reload()
  await press(page, /中宫/)
  await see(page, '中宫（四正归藏）')
  await press(page, '返回')
  await press(page, '排盘记录')
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /未命名事项/ })
    .click()
  await see(page, '震3宫')
  expect(await readFigures(page, '.nine')).toEqual(board)

  await press(page, '金钱课')
  await press(page, '开始摇卦')
  await press(page, '停止摇卦')
  await see(page, '签辞如下')
  const faces = await page.locator('.tray small').allTextContents()
  const figure = await page.locator('.sign').getByRole('img').getAttribute('aria-label')
  expect(figure?.match(/[阴阳]/g)).toEqual(faces.map((face) => (face === '字' ? '阳' : '阴')))
})

test('the five coins do not spin for who asks for less motion, and their oracle stores nothing', async () => {
  const page = await openApp('paipan/kongming')
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await press(page, '开始摇卦')
  await expect.poll(() => page.evaluate(() => document.getAnimations().length)).toBe(0)
  await press(page, '停止摇卦')
  await see(page, '相关论断')
  const readFaces = (place: string) => page.locator(`${place} small`).allTextContents()
  expect(await readFaces('.sign')).toEqual(await readFaces('.tray'))
  await press(page, '再摇一卦')
  await see(page, '请集中精力默想所想之事')
  expect(
    await page.evaluate(() => Object.keys(localStorage).filter((key) => key.startsWith('vexo:'))),
  ).toEqual([])
})

test('three characters draw a sign, which the history opens again', async () => {
  const page = await openApp('paipan/zhuge')
  await page.getByPlaceholder('请输入三个汉字').fill('读书灯')
  await page.keyboard.press('Enter')
  await see(page, '康熙笔画 22 / 10 / 16 · 取数 216')
  await page.reload()
  await press(page, '再测一次')
  await press(page, '排盘记录')
  await page.getByRole('button', { name: /第216签 · 中平/ }).click()
  await see(page, '诸葛神算第二百一十六签')
})
