import { expect, test } from 'vitest'
import { openApp, signIn } from './openApp'
import { press, see } from './steps'

test('a parent gets names with their sources, keeps one and opens its detail', async () => {
  const page = await openApp('paipan/qiming')
  await page.getByRole('textbox', { name: '姓氏' }).fill('林')
  await page.getByRole('tab', { name: '女' }).click()
  await press(page, '开始起名')
  const card = page
    .getByRole('article')
    .filter({ has: page.getByRole('blockquote') })
    .first()
  const name = await card.getAttribute('aria-label')
  const score = await card.locator('.figure').innerText()
  expect(await card.getByRole('blockquote').innerText()).toMatch(
    new RegExp(`^《.+》.*[${name!.slice(1)}]`, 's'),
  )
  await press(page, `收藏${name}`)

  await page.reload()
  await see(page, '已收藏 1 个名字')
  await press(page, '收藏对比')
  await page.getByRole('dialog').getByText(name!, { exact: true }).click()
  expect(await page.getByRole('progressbar', { name: '综合得分' }).innerText()).toBe(score)
  await press(page, '已收藏')
  await press(page, '继续挑选')
  await page.getByRole('button', { name: `收藏${name}`, pressed: false }).waitFor()

  await page.goBack()
  await see(page, '林氏')
})

test('a person has their name analysed, looks up a character and watches it written', async () => {
  const page = await openApp('paipan/zidian')
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await page.getByRole('searchbox').fill('顾思远')
  await page.keyboard.press('Enter')
  await page.getByRole('tab', { name: '思' }).click()
  // The page notes each picture that the canvas shows, so that none is missed on a slow machine.
  await page.getByRole('img', { name: '「思」的笔顺，共 9 笔' }).evaluate(
    (canvas: HTMLCanvasElement) =>
      new Promise<void>((written) => {
        const pictures = new Set<string>()
        const look = () =>
          pictures.add(canvas.toDataURL()).size > 4 ? written() : requestAnimationFrame(look)
        look()
      }),
  )
  await press(page, '解读此字')
  await see(page, /^「思」，/)

  await press(page, /^姓名详批/)
  await page.getByRole('textbox', { name: '姓名' }).fill('顾思远')
  await press(page, '开始解析')
  await see(page, '星座：摩羯座')
  await see(page, /本命卦是/)
  await press(page, '保存')
  await see(page, '已存入解析记录')
  await press(page, '再测一个')
  await see(page, '顾思远 · 男')
})

test('a visitor casts the eight mansions of a house, signs in and gets to its report', async () => {
  const page = await openApp('paipan/bazhai')
  await press(page, '开始排盘')
  await see(page, '请先选择住宅坐向')
  await press(page, /住宅坐向/)
  await press(page, '确定')
  await page.getByLabel('出生日期').fill('1990-01-20')
  await see(page, '坤命 · 西四命')
  await page.getByRole('tab', { name: '女' }).click()
  await see(page, '宅命相配')
  await press(page, '开始排盘')
  await press(page, /东南 · 巽/)
  await see(page, '贪狼星')
  await press(page, '关闭')

  await press(page, /生成云竹宅书/)
  await signIn(page)
  await see(page, '坎宅 壬山丙向 · 巽命')
  await press(page, /生成云竹宅书/)
  await page.waitForURL(/ai-report\?recordId=/)
})
