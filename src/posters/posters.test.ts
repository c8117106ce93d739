import { classicistId, practitionerId } from '@server/base/accounts'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { standsUpright } from './drawThemedPoster'
import { makeExcerpt } from './posterTexts'

const address = '/pkg-circle/common/share-poster/index'

test.each([
  ['<p>道  可\n道</p>', '道 可 道'],
  ['经 &amp; 传', '经 & 传'],
  ['道'.repeat(54), '道'.repeat(54)],
  ['道'.repeat(55), `${'道'.repeat(54)}…`],
  [`${'道'.repeat(53)}𠀀`, `${'道'.repeat(53)}…`],
  [undefined, ''],
])('the excerpt of %s', (text, excerpt) => {
  expect(makeExcerpt(text)).toBe(excerpt)
})

test.each([
  ['茶经', '唐 · 陆羽', true],
  ['端砚', '¥1280', false],
  ['黄帝内经素问', '', false],
  ['论语', '春秋 · 孔子弟子及再传弟子', false],
])('%s with %s stands upright: %s', (title, subtitle, stands) => {
  expect(standsUpright({ title, subtitle })).toBe(stands)
})

test.each([
  [practitionerId, 'type=circle&targetId=101&code=XUEER8', '付费圈子不能使用邀请码海报'],
  [classicistId, 'type=circle&targetId=103&code=WEIZHENG', '邀请码已失效，请返回邀请页重新生成'],
  [classicistId, 'type=circle&targetId=103&code=KANSHAN', '邀请码已失效，请返回邀请页重新生成'],
  [practitionerId, 'type=circle&targetId=103&code=XUEER8', /无权/],
  [classicistId, 'type=constructor&targetId=1', '暂不支持该内容的分享海报'],
  [classicistId, 'type=article&targetId=1', /不存在/],
])('%s gets no poster of %s', async (userId, query, reason) => {
  signIn(userId)
  await visit(`${address}?${query}`)
  await screen.findByText(reason)
  screen.getByText('海报暂时无法生成')
  expect(screen.queryByText('保存到相册')).toBeNull()
})

test('a page of an unknown kind has the general title', async () => {
  await visit(`${address}?type=constructor&targetId=1`)
  await screen.findByText('分享海报')
})

test('without a thing the poster invites to the app, in the chosen tone', async () => {
  await visit(`${address}?type=course`)
  await press('诚挚', 'tab')
  await screen.findByText('偶得「墨灯国学」，受益良多，愿与同好之人一同精进。')
  screen.getByText('分享课程')
})
