import { practitionerId, readerId } from '@server/base/accounts'
import { couples } from '@server/charts/couples/couples'
import { callAs } from '@server/testing/callAs'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { cutRoad } from '@/testing/cutRoad'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { splitReportParagraphs } from './couple'

const acceptPage = '/pkg-paipan/couple/accept'

test('a report has headings and paragraphs, and no other markup', () => {
  expect(splitReportParagraphs('## **总评** \r\n\n\n#1 是*起点*，**长久**在人')).toEqual([
    { isHeading: true, text: '总评' },
    { isHeading: false, text: '#1 是*起点*，长久在人' },
  ])
})

test.each([
  ['', '邀请令牌缺失'],
  ['?token=..%2Fmine', '邀请不存在或已撤回'],
  ['?token=invite-3', '邀请已过期'],
  ['?token=invite-1', '这次合盘已经授权完成'],
])('the link "%s" cannot be accepted', async (query, text) => {
  signIn(practitionerId)
  await visit(acceptPage + query)
  await screen.findByText(text)
  expect(screen.queryByRole('button', { name: '授权合盘' })).toBeNull()
})

test('an acceptance whose answer was lost leads to the report on the second tap', async () => {
  signIn(practitionerId)
  await visit(`${acceptPage}?token=invite-2`)
  cutRoad('POST /paipan/couple/invite-2/accept', 'back')
  await press('授权合盘')
  await screen.findByText(/网络/)
  await press('授权合盘')
  await screen.findByText('缘分合婚分析')
  expect(currentPagePath()).toBe('/pkg-paipan/couple/result?id=2')
})

test('an invitation whose answer was lost is made once', async () => {
  signIn(practitionerId)
  await callAs(practitionerId, 'POST /paipan/bazi', { gender: '女', year: 1987, month: 3, day: 9, hour: 4 })
  await visit('/pkg-paipan/couple/invite')
  cutRoad('POST /paipan/couple/invite', 'back')
  await press('生成合盘邀请')
  await screen.findByText(/网络/)
  await press('生成合盘邀请')
  await screen.findByText('邀请已生成')
  expect((await callAs(practitionerId, 'GET /paipan/couple/mine')).data).toHaveLength(1)
})

test('two open invitations of one day are told apart by their time', async () => {
  for (const minutes of [1, 2]) {
    const createdAt = new Date(Date.now() - minutes * 60_000).toISOString()
    couples.records.push({ ...couples.records[2], id: `open-${minutes}`, createdAt })
  }
  signIn(readerId)
  await visit('/pkg-paipan/couple/mine')
  const rows = await screen.findAllByRole('button', { name: /待授权$/ })
  expect(rows).toHaveLength(2)
  expect(new Set(rows.map((row) => row.textContent)).size).toBe(2)
})

test('an invitation is declined at once', async () => {
  signIn(practitionerId)
  await visit(`${acceptPage}?token=invite-2`)
  await press('婉拒')
  await screen.findByText('你已婉拒这次合盘邀请')
  expect(screen.queryByRole('button', { name: '授权合盘' })).toBeNull()
})

test('a deleted chart is gone from the list that it was opened from', async () => {
  signIn(readerId)
  const stack = await visit('/pkg-paipan/couple/mine')
  await press(/已合盘/)
  await press('删除合盘')
  await press('确认')
  await expect.poll(() => stack.pages.value.map(({ path }) => path)).toEqual(['pkg-paipan/couple/mine'])
  await screen.findByRole('button', { name: /已过期/ })
  await expect.poll(() => screen.queryByRole('button', { name: /已合盘/ })).toBeNull()
})
