import {
  classicistId,
  findAccount,
  memberId,
  newcomerId,
  practitionerId,
  readerId,
  stationMasterId,
} from '@server/base/accounts'
import { chengBoheng } from '@server/base/authors'
import { sumLedger } from '@server/base/ledger'
import { listNotifications } from '@server/base/notify'
import { circles } from '@server/circles/browse/circles'
import { findMember, findOwnerId } from '@server/circles/browse/memberships'
import { posts } from '@server/circles/posts/posts'
import { findCourse } from '@server/courses/catalogue/courses'
import { markPaid, orderRight, orders, refundOrder } from '@server/orders/orders'
import { callAs } from '@server/testing/callAs'
import { expect, test } from 'vitest'

const [owner, admin, member] = [classicistId, stationMasterId, readerId]
const isDone = async (...call: Parameters<typeof callAs>) => (await callAs(...call)).code === 200

test.each<[string, boolean, object?]>([
  ['GET /circles/103/dashboard/overview', true],
  ['GET /circles/103/dashboard/trends', true],
  ['GET /circles/103/dashboard/pending-questions', true],
  ['GET /circles/103/dashboard/churn-warning', true],
  ['GET /circles/103/dashboard/members-insight', true],
  [`GET /circles/103/dashboard/members-insight/${memberId}/timeline`, true],
  ['GET /circle-backend/guests?circleId=103', true],
  ['GET /circles/103/join-requests', true],
  ['GET /circles/103/invite-codes', true],
  ['GET /circles/103/invitation-stats', true],
  ['POST /circles/103/invite-code', true, { maxUses: 1 }],
  ['PUT /circles/103/announcement', true, { content: '明日停读一天' }],
  ['PUT /circles/103', false, { name: '论语夜读' }],
  ['GET /circle-backend/revenue?circleId=103', false],
  ['GET /circles/103/dashboard/revenue-breakdown', false],
  ['GET /circle-governance/103/permission-matrix', false],
  ['PUT /circle-governance/103/permission-matrix', false, { permissions: {} }],
  [`PUT /circles/103/members/${memberId}/role`, false, { role: 'ADMIN' }],
  [`DELETE /circles/103/members/${memberId}`, false],
])('%s is closed to members and strangers; open to an admin: %s', async (call, mayAdmin, body) => {
  for (const outsider of [member, newcomerId])
    expect((await callAs(outsider, call, body)).message).toContain('无权')
  expect(await isDone(admin, call, body)).toBe(mayAdmin)
  expect(await isDone(owner, call, body)).toBe(true)
})

test('the matrix holds from the next call on, in its own circle, and never hands out money', async () => {
  const grant = (ADMIN: object) =>
    callAs(owner, 'PUT /circle-governance/103/permission-matrix', { permissions: { ADMIN } })
  await grant({ 'member.review': false, 'circle.settings': true })
  expect(await isDone(admin, 'GET /circles/103/join-requests')).toBe(false)
  expect(await isDone(admin, 'PUT /circles/103', { intro: '每天一章' })).toBe(true)
  expect(await isDone(admin, 'GET /circles/103/invite-codes')).toBe(true)
  expect(await isDone(readerId, 'GET /circles/106/join-requests')).toBe(true)

  expect((await grant({ 'funds.manage': true })).message).toContain('不可授予')
  expect(await isDone(admin, 'GET /circle-backend/revenue?circleId=103')).toBe(false)
})

test('whoever may change the settings still may not change the fee', async () => {
  await callAs(practitionerId, 'PUT /circle-governance/101/permission-matrix', {
    permissions: { GUEST: { 'circle.settings': true } },
  })
  expect(await isDone(chengBoheng.id, 'PUT /circles/101', { name: '子平研习社', price: 99 })).toBe(true)
  expect(await isDone(chengBoheng.id, 'PUT /circles/101', { name: '一元社', price: 1 })).toBe(false)
  expect((await callAs(memberId, 'GET /circles/101')).data).toMatchObject({ name: '子平研习社', price: 99 })
})

test('a circle keeps its one owner', async () => {
  expect(await isDone(owner, `PUT /circles/103/members/${owner}/role`, { role: 'MEMBER' })).toBe(false)
  expect(await isDone(owner, `PUT /circles/103/members/${member}/role`, { role: 'OWNER' })).toBe(false)
  expect(await isDone(owner, `DELETE /circles/103/members/${owner}`)).toBe(false)
})

test('a circle that is sent again is made once, its name is then taken, and others find it by its subject', async () => {
  const circle = {
    name: '世说夜话',
    intro: '每晚读一则《世说新语》',
    tags: ['国学文化'],
    type: 'YEARLY',
    price: 66,
  }
  const { data: made } = await callAs(readerId, 'POST /circles', circle)
  expect(made).toMatchObject({ memberCount: 1, categoryLevel1: '国学文化', owner: { id: readerId } })
  expect((await callAs(readerId, 'POST /circles', circle)).data.id).toBe(made.id)
  expect((await callAs(memberId, 'POST /circles', circle)).message).toContain('同名')
  const found = await callAs(memberId, `GET /circles?category=${encodeURIComponent('国学')}`)
  expect(found.data.data).toContainEqual(expect.objectContaining({ id: made.id }))
  expect((await callAs(readerId, `POST /circles/${made.id}/invite-code`, { maxUses: 1 })).message).toContain(
    '付费圈子',
  )
})

test('a code for one lets one in, and records them', async () => {
  const { code } = (await callAs(practitionerId, 'POST /circles/110/invite-code', { maxUses: 1 })).data
  const join = (userId: string) => callAs(userId, 'POST /circles/join-by-code', { circleId: '110', code })
  await join(newcomerId)
  expect((await join(memberId)).message).toBe('邀请码已用完')
  expect((await callAs(practitionerId, 'GET /circles/110/invitation-stats')).data).toMatchObject({
    total: 1,
    records: [{ invitee: { id: newcomerId } }],
  })
})

function buy(userId: string, type: string, targetId: string) {
  const { id } = orderRight(findAccount(userId)!, type, targetId)
  const order = orders.records.find((one) => one.id === id)!
  markPaid(order, 'ALIPAY', id)
  return order
}

async function readMoney() {
  const read = async (call: string) => (await callAs(practitionerId, call)).data
  const { totalAmount, ownerRevenue } = await read('GET /circle-backend/revenue?circleId=101')
  const { monthRevenue } = await read('GET /circles/101/dashboard/overview')
  const [{ totalEarned }] = await read('GET /circle-backend/guests?circleId=101')
  const wallets = {
    ownerWallet: sumLedger(practitionerId, 'income'),
    guestWallet: sumLedger(chengBoheng.id, 'income'),
  }
  return { totalAmount, ownerRevenue, monthRevenue, totalEarned, ...wallets } as Record<string, number>
}

/** Resolves the figures that have moved since, and by how much. */
async function watchMoney() {
  const before = await readMoney()
  return async () =>
    Object.fromEntries(
      Object.entries(await readMoney())
        .map(([name, now]) => [name, Math.round((now - before[name]) * 100) / 100])
        .filter(([, change]) => change),
    )
}

test('a fee reaches the desk, the earnings and the wallet alike, less what is refunded', async () => {
  const moved = await watchMoney()
  const everywhere = (amount: number) => ({
    totalAmount: amount,
    ownerRevenue: amount,
    monthRevenue: amount,
    ownerWallet: amount,
  })
  const order = buy(newcomerId, 'CIRCLE_JOIN', '101')
  expect(await moved()).toEqual(everywhere(99))
  order.circleRefundAmount = 79
  refundOrder(order)
  expect(await moved()).toEqual(everywhere(20))
})

test("a guest's course is shared by the rate of the day it was bought", async () => {
  Object.assign(findCourse('1001')!, { teacherId: chengBoheng.id, price: 100 })
  const setRate = (shareRate: number) =>
    callAs(practitionerId, `PUT /circle-backend/guests/${chengBoheng.id}/share-rate`, {
      circleId: '101',
      shareRate,
    })
  const moved = await watchMoney()
  await setRate(60)
  const order = buy(newcomerId, 'COURSE', '1001')
  await setRate(10)
  expect(await moved()).toEqual({
    totalAmount: 70,
    ownerRevenue: 28,
    ownerWallet: 28,
    totalEarned: 42,
    guestWallet: 42,
  })
  refundOrder(order)
  expect(await moved()).toEqual({})
})

test('a paying member who is put out is refunded by the rules', async () => {
  buy(newcomerId, 'CIRCLE_JOIN', '101')
  await callAs(practitionerId, `DELETE /circles/101/members/${newcomerId}`)
  expect(findMember('101', newcomerId)).toBeUndefined()
  expect((await callAs(newcomerId, 'GET /circle-refund/my')).data).toMatchObject([
    { actualRefund: 79.2, ownerStatus: 'approved' },
  ])
})

test('a post that a manager removes stands in the log that the circle reads, without a name', async () => {
  await callAs(owner, `PUT /circles/103/members/${memberId}/role`, { role: 'ADMIN' }) // no offence
  const [{ id }] = posts.records.filter(
    ({ circleId, authorId }) => circleId === '103' && authorId === readerId,
  )
  await callAs(admin, `DELETE /circles/103/posts/${id}`)
  const { items } = (await callAs(member, 'GET /circle-governance/103/log')).data
  expect(items[0]).toMatchObject({ type: 'POST', memberMasked: '林**' })
  expect(JSON.stringify(items)).not.toContain('成为圈子管理员')
})

test('a new announcement heads the circle once, is told to its members, and wants to be read anew', async () => {
  await callAs(member, 'POST /circles/103/announcements/103-1/read')
  const publish = async () =>
    (await callAs(owner, 'PUT /circles/103/announcement', { content: '明日停读一天' })).data.id
  const id = await publish()
  expect(await publish()).toBe(id)
  expect((await callAs(member, 'GET /circles/103')).data.announcement).toBe('明日停读一天')
  const news = listNotifications(member).filter(({ content }) => content === '明日停读一天')
  expect(news).toMatchObject([{ title: '「论语晨读」更新了公告', targetId: '103' }])
  const isRead = async (which: string) =>
    (await callAs(member, `GET /circles/103/announcements/${which}/read-status`)).data.isRead
  expect([await isRead('103-1'), await isRead(id)]).toEqual([true, false])
  expect(await isDone(member, `GET /circles/105/announcements/${id}`)).toBe(false)
})

test('a private circle keeps its announcements from strangers, and cannot be opened to all', async () => {
  const [{ id, announcement }] = circles.records.filter(({ isPrivate }) => isPrivate)
  const ownerId = findOwnerId(id)
  const published = await callAs(ownerId, `GET /circles/${id}/announcement`)
  expect(published.data.content).toBe(announcement)
  for (const read of ['announcement', 'announcements', `announcements/${published.data.id}`]) {
    expect(await isDone(ownerId, `GET /circles/${id}/${read}`)).toBe(true)
    expect(await isDone(newcomerId, `GET /circles/${id}/${read}`)).toBe(false)
  }
  expect(await isDone(ownerId, `PUT /circles/${id}`, { needApproval: false })).toBe(false)
})

test("a member's interests do not give away their private circles", async () => {
  const { data } = await callAs(practitionerId, 'GET /circles/101/dashboard/members-insight?pageSize=50')
  const { interests } = data.customers.find(({ userId }: { userId: string }) => userId === chengBoheng.id)
  expect(interests).toContain('易经')
  expect(interests).not.toContain('私董会')
})
