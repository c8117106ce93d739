import { practitionerId } from '@server/base/accounts'
import { cases } from '@server/workspace/cases/cases'
import { screen } from '@testing-library/dom'
import { beforeEach, expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { cutRoad } from '@/testing/cutRoad'
import { answer, fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { caseCategoryOfReport } from '@/workspace/cases/practitionerCase'

const address = '/pkg-workspace/cases/index'

beforeEach(() => signIn(practitionerId))

test.each([
  ['hepan', 'liuyao', 'hehun'],
  ['zeji', 'liuyao', 'zeji'],
  ['wenshi', 'liuyao', 'liuyao'],
  ['qiming', 'qiming', 'bazi'],
])('a %s report of the tool %s makes a %s case', (type, toolKey, category) => {
  expect(caseCategoryOfReport({ type, toolKey })).toBe(category)
})

test('a case is begun from a report once, and keeps its link through an edit', async () => {
  await visit(`${address}?fromReport=wr-1`)
  await screen.findByText('已关联来源报告')
  expect(currentPagePath()).toBe(address)
  await fill('标签（逗号分隔）', '身弱、用水，事业,')
  await fill('润金（元，选填）', '八百')
  await press('保存')
  await screen.findByText('请填正确金额')
  await fill('润金（元，选填）', '¥1,800')
  await press('保存')
  await press(/^编辑案例：林砚/, 'link')
  await fill('案例标题', '转行择时')
  await press('保存')
  await screen.findByRole('heading', { name: '转行择时' })
  expect(cases.records.filter(({ reportId }) => reportId === 'wr-1')).toMatchObject([
    { reportId: 'wr-1', clientName: '林砚', tags: ['身弱、用水', '事业'], fee: 1800 },
  ])
})

test('an edit leaves alone what another phone has saved in the same case meanwhile', async () => {
  const [record] = cases.records
  await visit(address)
  await press(new RegExp(`^编辑案例：${record.title}`), 'link')
  await fill('案例标题', '转行择时')
  record.summary = '后来验了'
  await press('保存')
  await screen.findByRole('heading', { name: '转行择时' })
  expect(record.summary).toBe('后来验了')
})

test('a case whose deletion went unanswered leaves the list at the second try', async () => {
  const [{ id, title }] = cases.records
  const remove = async () => {
    await press(new RegExp(`^删除.*${title}`))
    await answer('删除')
  }
  await visit(address)
  cutRoad(`DELETE /practitioner/cases/${id}`, 'back')
  await remove()
  await screen.findByText(/网络连接失败/)
  await remove()
  await expect.poll(() => screen.queryByText(title)).toBeNull()
})
