import { refuseNext } from '@server/app'
import { academyId, classicistId, physicianId, practitionerId, stationMasterId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { chengBoheng, guHuaizhi } from '@server/base/authors'
import { findMemberOf } from '@server/business/institute/members'
import { findContent } from '@server/business/institute/shelf'
import { callAs } from '@server/testing/callAs'
import { fireEvent, screen, within } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { cutRoad, holdRoad } from '@/testing/cutRoad'
import { answer, fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

async function pressWhenOpen(name: string) {
  await expect.poll(() => screen.getByRole<HTMLButtonElement>('button', { name }).disabled).toBe(false)
  await press(name)
}

async function openSeats(userId: string) {
  signIn(userId)
  await visit('/pkg-institute/member-apply/index')
  ;(await screen.findByText(/我已阅读并同意/)).click()
  await pressWhenOpen('下一步：选择席位')
}

test('a late yes for the study seat does not release the lecturer’s seat', async () => {
  await openSeats(stationMasterId)
  const held = holdRoad('GET /institute/eligibility?seatType=STUDY')
  await press(/^研修席/, 'radio')
  const release = await held
  await press(/^讲席/, 'radio')
  await screen.findByText('先把圈子做起来——这正是研究院的意义')
  release()
  await callAs(stationMasterId, 'GET /institute/eligibility?seatType=STUDY')
  await new Promise((resolve) => setTimeout(resolve))
  expect(screen.getByRole<HTMLButtonElement>('button', { name: /^还差 \d 项门槛/ }).disabled).toBe(true)
})

test('a refused application keeps its entries, and can be sent again', async () => {
  await openSeats(practitionerId)
  await press(/^研修席/, 'radio')
  await pressWhenOpen('下一步：选择成员身份')
  await press(/^深造成员/, 'radio')
  await pressWhenOpen('下一步：确认申请')
  await press('核对并提交')
  refuseNext('POST /institute/members', new Refusal('今日申请已满'))
  await press('确认提交')
  await screen.findByText('今日申请已满')
  await expect.poll(() => screen.queryByRole('button', { name: '确认提交' })).toBeNull()
  await press('核对并提交')
  await press('确认提交')
  await screen.findByText('申请已提交，等待审核')
})

test.each([
  ['board-groups', '仅研究院成员可见'],
  ['manage', '仅研究院管理层可访问本页'],
  ['my-tasks', '你还不是研究院成员'],
])('a stranger on the page %s is told why', async (name, words) => {
  signIn()
  await visit(`/pkg-institute/${name}/index`)
  await screen.findByText(words)
})

test('whoever would lose an office is named first, and is who they were once somebody else has it', async () => {
  const rolesOf = (...ids: string[]) => ids.map((id) => findMemberOf(id)?.role)
  signIn(academyId)
  await visit('/pkg-institute/manage/index?tab=members')
  const appoint = async (name: string) => {
    const row = (await screen.findByText(name)).closest('article')!
    fireEvent.click(within(row).getByRole('button', { name: '任命' }))
    await press('副院长')
  }
  await appoint('顾怀之')
  await screen.findByText('程伯衡将卸任副院长，不再有管理权限，可由管理层再次任命。')
  await answer('取消')
  expect(rolesOf(guHuaizhi.id, chengBoheng.id)).toEqual(['INITIATOR', 'VICE_PRESIDENT'])
  await appoint('顾怀之')
  await answer('确认任命')
  await expect.poll(() => rolesOf(guHuaizhi.id, chengBoheng.id)).toEqual(['VICE_PRESIDENT', 'TYPE_A'])
  await appoint('程伯衡')
  await answer('确认任命')
  await expect.poll(() => rolesOf(guHuaizhi.id, chengBoheng.id)).toEqual(['INITIATOR', 'VICE_PRESIDENT'])
})

const financeTab = '/pkg-institute/manage/index?tab=finance'

async function fillPayout() {
  await press('发起分红 / 奖励审批')
  fireEvent.change(await screen.findByLabelText('分配对象'), { target: { value: physicianId } })
  await fill('金额（元）', '500')
}

async function typePayoutAnew() {
  await press('关闭')
  await expect.poll(() => screen.queryByLabelText('分配对象')).toBeNull()
  await fillPayout()
}

test.each([
  ['sent again after a reload', () => visit(financeTab)],
  ['typed into a new form', typePayoutAnew],
])('a payout whose answer was lost is %s, and is requested once', async (_, comeBack) => {
  signIn(academyId)
  await visit(financeTab)
  await fillPayout()
  cutRoad('POST /institute/manage/dividends', 'back')
  await press('提交审批')
  await screen.findByText(/网络/)

  await comeBack()
  await press('提交审批')
  await screen.findByText('已提交审批')
  expect((await callAs(academyId, 'GET /institute/manage/finance')).data.pendingDividends).toBe(500)
})

test('a price that could not be read is asked for again, and one that has changed is shown', async () => {
  signIn()
  refuseNext('GET /shop/digital-cash/catalog', new Refusal('价目暂不可读'))
  await visit('/pkg-institute/contents/detail?id=2851')
  await press('重试 ›')
  await screen.findByText('¥9.9 微信/支付宝购买')
  findContent('2851')!.priceYuan = 12
  await press('¥9.9 微信/支付宝购买')
  await screen.findByText('商品价格或次数已变化，请重新核对')
  await screen.findByText('¥12 微信/支付宝购买')
})

test('a document that cannot be downloaded leaves its link on the clipboard', async () => {
  signIn(classicistId)
  await visit('/pkg-institute/contents/detail?id=2855')
  refuseNext('GET /institute-files/2855', new Refusal('服务繁忙', 500, 500))
  await press('查看文档')
  await screen.findByText('链接已复制')
  expect(await navigator.clipboard.readText()).toMatch(/^http.*\/institute-files\/2855/)
})
