import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { payAtCashier } from './cashier'
import { appAddress, openApp } from './openApp'
import { fill, press } from './steps'

const poet = { phone: '13800000007', id: '0b6f3d52-8c1e-4a57-9d34-5e2a7c90b107' }
const idCard = '11010519491231002x'

const approve = (page: Page, id: string) =>
  page.request.post(new URL(`/api/v1/dev/desk/${id}`, appAddress).href, { form: { answer: 'approve' } })

test('a reader becomes a teacher, publishes a course and replies to its first review', {
  timeout: 240_000,
}, async () => {
  const teacher = await openApp('pkg-creator/teacher-dashboard/index', { visitor: poet.phone })
  await press(teacher, '去认证')
  await fill(teacher, '讲师署名', '苏晚晴')
  await fill(teacher, '专业领域', '填词讲师')
  await teacher.reload() // what has been typed is still there
  await press(teacher, /^需先完成实名认证/)
  await fill(teacher, '真实姓名', '苏晚晴')
  await fill(teacher, '身份证号', idCard)
  await press(teacher, '提交认证')
  await press(teacher, '下一步')
  expect(
    await teacher.evaluate(() => JSON.stringify([localStorage, sessionStorage, history.state])),
  ).not.toContain(idCard.slice(0, 17))
  await teacher.getByText('点此前往').waitFor({ state: 'detached' })
  await press(teacher, '提交申请')
  await teacher.getByText('预计 3-5 个工作日').waitFor()

  await approve(teacher, `certification-${poet.id}`)
  await teacher.reload()
  await press(teacher, '进入课程管理台')
  await press(teacher, '发布课程')
  await fill(teacher, '课程标题', '小令怎么填')
  await teacher.getByRole('combobox', { name: '所属品类' }).selectOption('易经命理')
  await teacher.reload()
  await press(teacher, '恢复')
  await press(teacher, /^采纳中位价/)
  const created = teacher.waitForResponse((answer) => answer.url().endsWith('/courses'))
  await press(teacher, '发布课程')
  const { id } = (await (await created).json()).data
  await teacher.getByText('未上架').waitFor()
  await approve(teacher, `course-${id}`)

  const learner = await openApp('pkg-course/catalog/index', { visitor: '13800000001' })
  await learner.getByRole('searchbox').fill('小令')
  await learner.keyboard.press('Enter')
  await learner.getByRole('link', { name: /小令怎么填/ }).click()
  await press(learner, /^立即购买/)
  await learner.getByRole('radio', { name: /支付宝/ }).click()
  const paying = learner.waitForResponse('**/huifu/pay')
  await learner
    .getByRole('dialog')
    .getByRole('button', { name: /支付|购买/ })
    .last()
    .click()
  await paying
  await payAtCashier(learner, '付款')
  await expect.poll(() => learner.url(), { timeout: 20_000 }).toContain('pkg-course/detail/index')
  // The browser's own question whether to open Alipay takes every tap in that tab.
  const buyer = await learner.context().newPage()
  await buyer.goto(learner.url())
  await buyer.getByRole('button', { name: /^继续学习 · / }).waitFor()
  await press(buyer, '查看课程评价与写评价')
  await press(buyer, '写下第一条评价')
  await fill(buyer, '评价内容', '照着填了第一首《如梦令》。')
  await press(buyer, '提交评价')
  await buyer.getByText('共 1 条公开评价').waitFor()

  await teacher.reload()
  await press(teacher, '1 评价')
  await press(teacher, '回复评价')
  await fill(teacher, '回复内容', '发到圈子里，我替你看看平仄。')
  await press(teacher, '发布回复')
  await teacher.getByText('回复成功').waitFor()
  await buyer.reload()
  await buyer.getByText('发到圈子里，我替你看看平仄。').waitFor()
})
