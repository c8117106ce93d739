import {
  calligrapherId,
  memberId,
  newcomerId,
  poetId,
  readerId,
  stationMasterId,
  teaMasterId,
} from '@server/base/accounts'
import { findMembership } from '@server/circles/browse/memberships'
import { callAs } from '@server/testing/callAs'
import { decideAll } from '@server/testing/decideAll'
import { expect, test, vi } from 'vitest'
import { expelMember } from './sanctions'
import { changeSettings } from './settings'

const day = 86_400_000
const post = (userId: string, content: string) => callAs(userId, 'POST /circles/105/posts', { content })
const isShown = async (words: string) =>
  JSON.stringify((await callAs(memberId, 'GET /circles/105/posts')).data).includes(words)
const listOwn = async (userId: string) => (await callAs(userId, 'GET /circle-governance/my-sanctions')).data
const appeal = (userId: string, id: string, content = '这是误会，请复核。') =>
  callAs(userId, `POST /circle-governance/violations/${id}/appeal`, { content })

test.each([
  'GET /circle-governance/103/config',
  'PUT /circle-governance/103/config',
  'POST /circle-governance/103/rules',
  'POST /circle-governance/103/rules/apply-template',
  'PUT /circle-governance/103/rules/reorder',
  'PUT /circle-governance/103/rules/103-1',
  'DELETE /circle-governance/103/rules/103-1',
])('%s is not for a member, nor for an admin whom the owner has not trusted with it', async (call) => {
  for (const userId of [readerId, stationMasterId]) expect((await callAs(userId, call)).code).toBe(403)
})

test('the template adds its rules once, and leaves what the owner has reworded', async () => {
  const asOwner = (call: string, body?: object) =>
    callAs(calligrapherId, call.replace(' ', ' /circle-governance/105/'), body)
  expect((await asOwner('POST rules/apply-template')).data).toMatchObject({ created: 6 })
  const [first] = (await asOwner('GET rules')).data.rules
  await asOwner(`PUT rules/${first.id}`, { text: '只评字，不评人。' })
  expect((await asOwner('POST rules/apply-template')).data).toMatchObject({ created: 0, skipped: 1 })
  expect((await asOwner('GET rules')).data.rules[0].text).toBe('只评字，不评人。')
  expect((await asOwner('PUT rules/reorder', { ruleIds: [first.id] })).code).toBe(409)
})

test('a post keeps the interval, but one that is sent again is not a second', async () => {
  changeSettings('105', { postIntervalSeconds: 300 })
  const { data: first } = await post(readerId, '今日临《多宝塔》')
  expect((await post(readerId, '今日临《多宝塔》')).data.id).toBe(first.id)
  expect((await post(readerId, '再交一张')).message).toContain('发帖太频繁')
  vi.setSystemTime(Date.now() + 300_000)
  expect((await post(readerId, '再交一张')).code).toBe(200)
})

test("a newcomer's post is shown only after its review", async () => {
  changeSettings('105', { newMemberReviewEnabled: true })
  await callAs(newcomerId, 'POST /circles/105/join')
  expect((await post(readerId, '老成员的日课')).data.status).toBe('PUBLISHED')
  const { data: held } = await post(newcomerId, '第一张日课')
  expect([held.status, await isShown('第一张日课')]).toEqual(['AUDITING', false])
  expect((await callAs(memberId, `GET /circles/posts/${held.id}`)).code).toBe(404)
  decideAll()
  expect(await isShown('第一张日课')).toBe(true)
})

test('refused posts are strikes, strikes become a mute, and an upheld appeal gives the voice back', async () => {
  changeSettings('105', { sensitiveWordsEnabled: true, sensitiveWords: ['包邮'], warningThreshold: 2 })
  const { data: allowed } = await post(readerId, '今日日课')
  for (const content of ['毛笔包邮', '宣纸包邮']) {
    await post(readerId, content)
    decideAll('广告')
  }
  const [mute, warning] = await listOwn(readerId)
  expect(mute).toMatchObject({ type: 'MUTE', auto: true, strikeCount: 2 })
  expect((await post(readerId, '还能说话吗')).message).toContain('禁言')
  const comment = { targetType: 'POST', targetId: allowed.id, content: '好' }
  expect((await callAs(readerId, 'POST /comment', comment)).message).toContain('禁言')
  const { data: news } = await callAs(readerId, 'GET /notifications/circle?category=GOVERN')
  expect(news.items).toContainEqual(
    expect.objectContaining({ targetType: 'CIRCLE_VIOLATION', targetId: mute.id }),
  )

  await appeal(readerId, warning.id)
  expect((await post(readerId, '还能说话吗')).code).toBe(403)
  decideAll()
  expect((await listOwn(readerId)).map(({ status }: { status: string }) => status)).toEqual([
    'LIFTED',
    'REVOKED',
    'ACTIVE',
  ])
  expect((await post(readerId, '还能说话吗')).code).toBe(200)
})

test('a sanction is appealed once, by whom it concerns, within three days', async () => {
  const [mute, warning] = await listOwn(poetId)
  expect((await appeal(teaMasterId, mute.id)).code).toBe(404)
  for (let tap = 0; tap < 2; tap++) expect((await appeal(poetId, mute.id)).code).toBe(200)
  decideAll('链接属实')
  expect((await appeal(poetId, mute.id)).message).toBe('每次处理仅可申诉一次')
  vi.setSystemTime(Date.now() + 3 * day)
  expect((await appeal(poetId, warning.id)).message).toContain('申诉期限')
})

test('a post is hidden when three different people have complained of it', async () => {
  changeSettings('105', { reportAutoHideEnabled: true })
  const { data: sent } = await post(readerId, '惹人非议的话')
  const complain = (userId: string, reason: string) =>
    callAs(userId, 'POST /audit/reports', { targetType: 'POST', targetId: sent.id, reason })
  await complain(memberId, '广告')
  await complain(memberId, '辱骂')
  await complain(poetId, '广告')
  expect(await isShown('惹人非议的话')).toBe(true)
  await complain(teaMasterId, '广告')
  expect(await isShown('惹人非议的话')).toBe(false)
})

test.each([
  [true, 403],
  [false, 200],
])('with the ban %s, who was put out gets %i when joining again', async (removeBanRejoin, code) => {
  changeSettings('105', { removeBanRejoin })
  expelMember(findMembership('105', readerId)!)
  expect((await callAs(readerId, 'POST /circles/105/join')).code).toBe(code)
})
