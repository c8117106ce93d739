import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { appAddress, openApp, signIn } from './openApp'
import { press } from './steps'

/** Somebody who has not opened the 论语 yet. */
const newcomer = { visitor: '13800000002' }

const paragraph = (page: Page, words: string) => page.locator('.paragraph', { hasText: words })
const topOf = async (page: Page, words: string) => (await paragraph(page, words).boundingBox())?.y ?? NaN

test('a person finds the 论语, reads with its aids, goes on the next day, and listens to a chapter', async () => {
  const page = await openApp('pkg-classics/home/index', newcomer)
  await press(page, '搜索古籍')
  await page.getByRole('searchbox').fill('论语')
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: '论语', exact: true }).last().click()
  await press(page, '开始阅读')

  await press(page, '打开古汉语查词')
  await page.getByRole('searchbox').fill('仁')
  await press(page, '查询')
  await page.getByText('rén', { exact: true }).waitFor()
  await page.keyboard.press('Escape')

  await paragraph(page, '学而时习之').click()
  await page.getByText(/^孔子说/).waitFor()
  await press(page, '关闭')

  await press(page, '下一章')
  await paragraph(page, '为政以德').waitFor()
  await press(page, '笔记')
  await paragraph(page, '温故而知新').click()
  await page.getByRole('textbox', { name: '批注' }).fill('旧书重读，读到的是新的自己。')
  await press(page, '保存笔记')
  await page.getByText('批注已保存').waitFor()
  await press(page, '继续阅读')

  const nextDay = await openApp('pkg-classics/reader/index?bookId=4002', newcomer)
  await press(nextDay, '本句有 1 条笔记')
  expect(await nextDay.getByRole('textbox', { name: '批注' }).inputValue()).toContain('旧书重读')

  await nextDay.goto(`${appAddress}pkg-classics/detail/index?id=4002`)
  await press(nextDay, /听书版本/)
  await nextDay.getByText('第 2 / 20 章').waitFor()
  await press(nextDay, /君子不器/)
  await press(nextDay, '从此句朗读')
  await nextDay.locator('[aria-current]', { hasText: '子贡问君子' }).waitFor()
  await press(nextDay, /见义不为/)
  await press(nextDay, '从此句朗读')
  await nextDay.getByText('第 3 / 20 章').waitFor()
  await nextDay.locator('.wave.moving').waitFor()
})

test('a paragraph keeps its place: for a link, the next visit, a bookmark and a larger type; selected words are explained', async () => {
  const page = await openApp('pkg-classics/reader/index?bookId=4002&chapterId=4002-2&pos=10', newcomer)
  await expect.poll(() => topOf(page, '温故而知新')).toBeLessThan(106)

  await page.goto(`${appAddress}pkg-classics/reader/index?bookId=4002`)
  await page.locator('.paragraph[aria-current]', { hasText: '温故而知新' }).waitFor()

  // Not by the wheel: the last frames of the glide would swallow its turn.
  await expect
    .poll(() =>
      paragraph(page, '温故而知新').evaluate(async (block) => {
        const top = block.getBoundingClientRect().top - 80
        block.closest('.page-scroller')?.scrollBy({ top, behavior: 'instant' })
        await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)))
        return block.getBoundingClientRect().top
      }),
    )
    .toBeCloseTo(80, -1)
  await press(page, '打开阅读设置')
  for (let step = 0; step < 3; step++) await press(page, 'A+')
  expect(Math.abs((await topOf(page, '温故而知新')) - 80)).toBeLessThan(40)
  await page.keyboard.press('Escape')
  await page.getByRole('dialog').waitFor({ state: 'detached' })

  await press(page, '书签')
  await page.getByText(/已记下「子曰：“温故而知新/).waitFor()
  await press(page, '继续阅读')
  await page.locator('.van-overlay').waitFor({ state: 'hidden' })

  const words = await paragraph(page, '君子不器').locator('span').boundingBox()
  if (!words) throw new Error('The paragraph is not on the screen')
  await page.mouse.move(words.x + 1, words.y + words.height / 2)
  await page.mouse.down()
  await page.mouse.move(words.x + words.width - 1, words.y + words.height / 2)
  await page.mouse.up()
  await press(page, '解读选中内容')
  await page.getByRole('dialog').getByText('白话译文', { exact: true }).waitFor()
  expect(await page.getByText('AI 断句').count()).toBe(0)
})

test('a visitor who signs in for an explanation comes back to the same paragraph', async () => {
  const page = await openApp('pkg-classics/reader/index?bookId=4002&chapterId=4002-4')
  await paragraph(page, '君子喻于义').click()
  await press(page, '去登录')
  await signIn(page, newcomer.visitor)
  await expect.poll(() => topOf(page, '君子喻于义'), { timeout: 5000 }).toBeLessThan(560)
})

test('a visitor who signs in for a translation comes back to the same sentence, and keeps their saved place', async () => {
  const page = await openApp('pkg-classics/audiobooks/player?id=4003')
  await press(page, '下一句')
  await press(page, /故常无欲/)
  await press(page, '白话翻译')
  await press(page, '去登录')
  await signIn(page)
  await page.locator('[aria-current]', { hasText: '名可名' }).waitFor()

  await page.reload()
  await page.getByText('第 33 / 81 章').waitFor()
})
