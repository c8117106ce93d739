import { readFileSync } from 'node:fs'
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { keepAlipayShut, payAtCashier } from './cashier'
import { appAddress, openApp, openPage } from './openApp'
import { button } from './steps'

const circle = 'pkg-circle/circles/detail?id=101'
const picture = {
  name: 'hills.svg',
  mimeType: 'image/svg+xml',
  buffer: readFileSync('src/ui/patterns/hills.svg'),
}

const field = (page: Page, name: string) => page.getByRole('textbox', { name, exact: true })
const seen = (page: Page, text: string) => page.getByText(text).filter({ visible: true }).last()

async function pickPictures(control: Locator, count: number) {
  const [chooser] = await Promise.all([control.page().waitForEvent('filechooser'), control.click()])
  await chooser.setFiles(Array(count).fill(picture))
}

async function openArticleEditor(page: Page) {
  await button(page, '发布内容').click()
  await seen(page, '写文章').click()
}

test('a newcomer comes from an article into its circle and is answered; the owner writes over two sittings', async () => {
  const newcomer = await openApp('pages/index/index', { visitor: '13800000004' })
  await newcomer.getByRole('link', { name: /排八字之前/ }).click()
  await seen(newcomer, '查看加入').click()
  await keepAlipayShut(newcomer)
  await button(newcomer, '加入圈子').click()
  await newcomer
    .getByRole('dialog')
    .getByRole('button', { name: /支付|购买/ })
    .last()
    .click()
  await button(newcomer, '重新打开支付宝').waitFor()
  await payAtCashier(newcomer, '付款')

  const question = '生在夜里十一点半，日柱算哪一天？'
  await newcomer.waitForURL(/circles\/detail/)
  await seen(newcomer, '交作业').waitFor() // only members read this one
  await button(newcomer, '发动态').click()
  await field(newcomer, '正文').fill(question)
  await pickPictures(button(newcomer, '添加图片'), 2)
  await button(newcomer, '删除图片 2').waitFor()
  await button(newcomer, '发布').click()
  await newcomer.locator('[data-path="pkg-circle/circles/editor"]').waitFor({ state: 'detached' })
  await seen(newcomer, question).waitFor()

  const owner = await openApp(circle, { visitor: '13800000002' })
  await seen(owner, question).click()
  await button(owner, '帖子操作').waitFor()
  await button(owner, '写评论').click()
  await field(owner, '写评论').fill('两种都排出来，周三一起看。')
  await button(owner, '发送').click()
  await owner.getByRole('heading', { name: '评论 1' }).waitFor()
  await seen(newcomer, question).click()
  await seen(newcomer, '两种都排出来').waitFor()
  expect(
    await newcomer.locator('[data-path="pkg-circle/circles/post"] article img[src*="/uploads/"]').count(),
  ).toBe(2)

  await owner.goBack()
  await openArticleEditor(owner)
  await field(owner, '标题').fill('夜子时的两种排法')
  await field(owner, '正文').fill('子时跨着两天。')
  await pickPictures(button(owner, '插入图片'), 1)
  await seen(owner, '文章配图（1）').waitFor()
  await button(owner, '草稿').click()
  await seen(owner, '草稿已保存').waitFor()
  const begun = `${await field(owner, '正文').inputValue()}\n## 先说定 <再排>`
  await field(owner, '正文').fill(begun)
  await owner.goto(appAddress + circle) // at once, before the pause after which it is saved by itself

  await openArticleEditor(owner)
  await button(owner, '恢复').click()
  await expect.poll(() => field(owner, '正文').inputValue()).toBe(begun)
  await button(owner, '封面').click()
  await field(owner, '描述你想要的封面').fill('夜山')
  await button(owner, '生成封面').click()
  await button(owner, '使用此封面').click()
  await button(owner, '发布').click()
  await seen(owner, '已发布，静候知音').waitFor()

  await openPage(newcomer, '/pkg-circle/articles/index?circleId=101')
  await newcomer.getByRole('link', { name: '阅读文章：夜子时的两种排法' }).click()
  const heading = await newcomer.getByRole('heading', { name: '先说定 <再排>' }).boundingBox()
  expect(heading?.x).toBeGreaterThan(0) // the text keeps the page's margin
}, 240_000)
