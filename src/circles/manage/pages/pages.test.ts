import { refuseNext } from '@server/app'
import { newcomerId, practitionerId, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { chengBoheng, zhouWanqing } from '@server/base/authors'
import { circles, findCircle } from '@server/circles/browse/circles'
import { findPendingRequest } from '@server/circles/browse/joinRequests'
import { addMember } from '@server/circles/browse/memberships'
import { callAs } from '@server/testing/callAs'
import { fireEvent, screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { readStorage } from '@/platform/storage'
import { cutRoad, holdRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const busy = new Refusal('服务繁忙')

async function open(page: string, userId = practitionerId) {
  signIn(userId)
  await visit(`/pkg-circle/circles/${page}`)
}

test.each([
  ['dashboard', '请检查网络后重试（需圈主身份访问）'],
  ['manage', '暂无法进入管理页，请确认权限或稍后重试'],
  ['members-insight', '仅圈主/管理员可查看成员洞察'],
  ['earnings', '加载失败（需圈主身份访问）'],
  ['join-requests', '加载失败（需圈主身份访问）'],
  ['roles', '你在本圈无权任免角色'],
])('a member is turned away from %s', async (page, words) => {
  await open(`${page}?id=103`, readerId)
  await screen.findByText(words)
})

test('a creation whose answer was lost is sent again and makes one circle; a failed approval is told', async () => {
  await open('create?name=世说夜话', readerId)
  await fill('一句话简介', '每晚读一则《世说新语》')
  await press('国学文化', 'radio')
  await press(/审批加入/, 'radio')
  await press(/圈主服务协议/, 'checkbox')
  cutRoad('POST /circles', 'back')
  await press('创建圈子')
  const made = () => circles.records.filter(({ name }) => name === '世说夜话')
  await expect.poll(made).toHaveLength(1)

  const [{ id }] = made()
  refuseNext(`PUT /circles/${id}`, busy)
  await press('创建圈子')
  await screen.findByText('圈子已创建，审批开关未生效，可到管理后台开启')
  await expect.poll(currentPagePath).toBe(`/pkg-circle/circles/detail?id=${id}`)
  expect(made()).toHaveLength(1)
  expect(readStorage('draft:new-circle')).toBeFalsy()
})

test('the desk names what it could not read, and never says then that nothing waits', async () => {
  refuseNext('GET /circles/110/join-requests', busy)
  refuseNext('GET /circle-refund/owner-pending', busy)
  await open('dashboard?id=110')
  await screen.findByText(/^加入申请、退款申请暂时无法确认/)
  expect(screen.queryByText('暂无待办')).toBeNull()

  await press('刷新管理概览')
  await screen.findByText('待审核加入申请')
  expect(screen.queryByText('待审核退款申请')).toBeNull() // those wait in the owner's other circle
})

test('who has just founded a paid circle is not told to open it for payment, and finds the way from its income to their money', async () => {
  const circle = { name: '灯下读诗', intro: '每晚一首唐诗', type: 'YEARLY', price: 199 }
  const { id } = (await callAs(readerId, 'POST /circles', circle)).data
  await open(`dashboard?id=${id}`, readerId)
  await screen.findByText('入圈费口径')
  await press(/^收益/)
  await press(/^收益提现/)
  await expect.poll(currentPagePath).toContain('wallet/withdraw')
})

test('a slider that could not be sent goes back to the stored share', async () => {
  addMember('101', zhouWanqing.id, { role: 'GUEST' })
  await open('manage?id=101')
  const [first, second] = await screen.findAllByRole<HTMLInputElement>('slider')
  function slide(slider: HTMLInputElement, value: number) {
    fireEvent.input(slider, { target: { value } })
    fireEvent.change(slider)
  }
  const call = `PUT /circle-backend/guests/${chengBoheng.id}/share-rate`
  const held = holdRoad(call)
  slide(first, 40)
  const release = await held
  slide(second, 20)
  await screen.findByText('操作进行中，请稍候')
  await expect.poll(() => second.value).toBe('70')
  release()
  await screen.findByText('分账比例已设为 40%')
  await expect.poll(() => first.disabled).toBe(false)

  refuseNext(call, busy)
  slide(first, 90)
  await screen.findByText('服务繁忙')
  await expect.poll(() => first.value).toBe('40')
})

test('who puts a paying member out is told first that the rest of the fee goes back', async () => {
  await open('manage?id=101')
  await press('管理成员温知夏')
  await press('移出圈子')
  await screen.findByText(/其发布的内容会保留。对方剩余的费用将按退款规则从你的收益中退回。$/)
  await press('取消')
})

test('what is typed while the settings are saved stays unsaved, waits on the device, and holds the page', async () => {
  await open('manage?id=101&tab=settings')
  await fill('名称', '子平研习社 ')
  await callAs(practitionerId, 'PUT /circles/101', { tags: ['拆例'] })
  const held = holdRoad('PUT /circles/101')
  await press('保存圈子设置')
  const release = await held
  await fill('简介', '每周一例')
  release()
  await screen.findByText('已保存')
  expect(findCircle('101')).toMatchObject({ name: '子平研习社', tags: ['拆例'] }) // somebody else's tags stay
  screen.getByText('有尚未保存的修改')
  expect(readStorage('draft:circle-settings:101')).toHaveProperty('changes', { intro: '每周一例' })

  await press('返回管理概览')
  await press('离开')
  await expect.poll(() => readStorage('draft:circle-settings:101')).toBeFalsy()
})

test('a request that somebody else has decided is said to be so, and leaves the queue', async () => {
  await open('join-requests?id=110')
  const buttons = await screen.findAllByRole('button', { name: '通过' })
  const { id } = findPendingRequest('110', readerId)!
  await callAs(practitionerId, `POST /circles/110/join-requests/${id}/review`, { action: 'reject' })
  buttons.at(-1)?.click()
  await screen.findByText('该申请已处理')
  expect(screen.getAllByRole('button', { name: '通过' })).toHaveLength(buttons.length - 1)
})

test('the sheet does not go on asking why once somebody else has decided', async () => {
  await open('join-requests?id=110')
  ;(await screen.findAllByRole('button', { name: '拒绝' })).at(-1)?.click()
  await fill('理由', '请先读完入门帖')
  const { id } = findPendingRequest('110', readerId)!
  await callAs(practitionerId, `POST /circles/110/join-requests/${id}/review`, { action: 'approve' })
  await press('确认拒绝')
  await screen.findByText('该申请已处理')
  await expect.poll(() => screen.queryByRole('button', { name: '确认拒绝' })).toBeNull()
})

test('a partner is neither told to refresh for what they may not see, nor led there', async () => {
  addMember('110', newcomerId, { role: 'PARTNER' })
  await open('dashboard?id=110', newcomerId)
  await screen.findByText('暂无待办')
  expect(screen.queryByRole('button', { name: /^(收益|角色与权限)/ })).toBeNull()
})

test('the desk leads to the requests to leave', async () => {
  await open('dashboard?id=101')
  await press(/^退出申请/)
  await screen.findByText('退出申请审核')
})

test('a mark whose answer was lost is shown, so that a second tap does not take it back', async () => {
  const [{ id }] = (await callAs(practitionerId, 'GET /circles/101/posts')).data.posts.filter(
    (post: { isTop: boolean }) => !post.isTop,
  )
  await open('manage?id=101&tab=posts')
  const unpinned = await screen.findAllByRole('button', { name: '置顶' })
  cutRoad(`POST /circles/101/posts/${id}/top`, 'back')
  unpinned[0].click()
  await expect.poll(() => screen.getAllByRole('button', { name: '置顶' })).toHaveLength(unpinned.length - 1)
})

test.each(['invite-codes', 'earnings'])('%s shows a code whose answer was lost', async (page) => {
  await open(`${page}?id=110`)
  cutRoad('POST /circles/110/invite-code', 'back')
  await press('生成邀请码')
  await screen.findByText(/^[A-Z2-9]{8}$/)
})

test('a refund is refused only with a reason, which outlasts a failure', async () => {
  await open('join-requests?id=101&type=refund')
  ;(await screen.findAllByRole('button', { name: '拒绝（填写理由）' }))[0].click()
  await fill('理由', '  ')
  await press('确认拒绝')
  await screen.findByText('拒绝退款需填写理由')

  const [{ id }] = (await callAs(practitionerId, 'GET /circle-refund/owner-pending')).data
  refuseNext(`POST /circle-refund/${id}/owner-review`, busy)
  await fill('理由', '本期讲义已全部发放')
  await press('确认拒绝')
  await screen.findByText('服务繁忙')
  await press('确认拒绝')
  await screen.findByText('已拒绝')
  expect((await callAs(practitionerId, 'GET /circle-refund/owner-reviewed')).data).toContainEqual(
    expect.objectContaining({ id, ownerRejectReason: '本期讲义已全部发放' }),
  )
})

test('an announcement shows a stranger the way in', async () => {
  await open('announcements?circleId=103', newcomerId)
  await press('加入圈子后可确认已读')
  await expect.poll(currentPagePath).toBe('/pkg-circle/circles/detail?id=103')
})

test('a receipt that did not arrive can be sent again', async () => {
  await open('announcements?circleId=103', readerId)
  cutRoad('POST /circles/103/announcements/103-1/read', 'there')
  await press('确认已读')
  await screen.findByText('未能同步已读状态，请稍后重试')
  await press('确认已读')
  await screen.findByRole('button', { name: '已确认阅读' })
})
