import { expect, test } from 'vitest'
import { openApp, openPage } from './openApp'
import { press, see } from './steps'

const office = 'pkg-circle/circles/'

test('an owner creates a circle with approval, invites one, approves another, and names an admin and a guest', async () => {
  const owner = await openApp(`${office}create`, { visitor: '13800000001' })
  await owner.getByLabel('圈子名称').fill('世说夜话')
  await owner.getByLabel('一句话简介').fill('每晚读一则《世说新语》，说说那个人。')
  await press(owner, '国学文化', 'radio')
  await press(owner, /审批加入/, 'radio')
  await owner.reload()
  await owner.getByRole('checkbox').check()
  await press(owner, '创建圈子')
  await owner.waitForURL(/detail\?id=./)
  const id = new URL(owner.url()).searchParams.get('id')

  await press(owner, /管理$/)
  await see(owner, '完成 0 / 3')
  await press(owner, '去邀请')
  await press(owner, '生成邀请码')
  const code = await owner.getByText(/^[A-Z2-9]{8}$/).innerText()

  const invited = await openApp(`${office}preview?id=${id}&code=${code}`, { visitor: '13800000005' })
  await press(invited, '申请加入')
  await invited.getByRole('button', { name: '发动态', exact: true }).waitFor()
  const applicant = await openApp(`${office}preview?id=${id}`, { visitor: '13800000007' })
  await press(applicant, '申请加入')
  await see(applicant, '查看申请进度')

  await owner.goBack()
  await press(owner, /待审核加入申请/)
  await press(owner, '通过')
  await see(owner, '暂无待审申请')
  await owner.goBack()
  await press(owner, /^成员管理/)
  await press(owner, '管理成员温知夏')
  await press(owner, '设为管理员')
  await owner.getByRole('button', { name: '管理成员温知夏' }).getByText('管理员').waitFor()
  await press(owner, '管理成员苏晚晴')
  await press(owner, '设为嘉宾')
  await owner.getByRole('slider').fill('45')
  await see(owner, '加入 · 分账 45%')

  await openPage(invited, `/${office}join-requests?id=${id}`)
  await see(invited, '暂无待审申请')
  await owner.goBack()
  await press(owner, /^角色与权限/)
  await owner.getByRole('checkbox', { name: '管理员：审核加入申请' }).click()
  await press(owner, '保存')
  await see(owner, '权限矩阵已保存')
  await invited.reload()
  await see(invited, '你在本圈无权审核加入申请')
})

test("the earnings of a yearly circle name each source, and add up to the circle's whole income", async () => {
  const page = await openApp(`${office}dashboard?id=101`, { visitor: '13800000002' })
  await press(page, /^收益/)
  await see(page, '累计收入构成')
  const toYuan = (text: string) => Number(text.replace(/[^\d.]/g, ''))
  const parts = (await page.getByRole('definition').allInnerTexts()).map(toYuan)
  const whole = toYuan(await page.getByRole('listitem').filter({ hasText: '累计收入' }).innerText())
  expect(await page.getByRole('term').allInnerTexts()).toEqual(
    expect.arrayContaining(['入圈费', '课程', '付费咨询']),
  )
  expect(parts.reduce((sum, part) => sum + part)).toBeCloseTo(whole)
})
