import { practitionerId, readerId } from '@server/base/people'
import { appointments } from '@server/workspace/appointments/appointments'
import { handEntries } from '@server/workspace/ledger/income'
import { addReport, change, listReports, needOwnReport } from '@server/workspace/reports/reports'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { leaveReportSeed } from '@/charts/workbench/result/workspaceReport'
import { currentPagePath, restartPages } from '@/core/navigation/navigation'
import { writeStorage } from '@/platform/storage'
import { cutRoad } from '@/testing/cutRoad'
import { answer, fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { readWorkspaceTools, workspaceToolDefaults } from '@/workspace/desk/shortcuts'

const page = '/pkg-workspace/index/index'
const chart = {
  toolKey: 'ziwei',
  toolLabel: '紫微斗数',
  clientName: '林清和',
  clientBirth: '',
  data: {},
  summary: '',
}

function addReports(userId: string, count: number) {
  for (let number = 1; number <= count; number++)
    addReport(userId, {
      type: 'bazi',
      typeLabel: '八字精批',
      title: `第${number}份`,
      clientName: '某',
      chapters: [],
    })
}

test("a visitor's chart waits for the sign-in, and then becomes one report", async () => {
  leaveReportSeed(chart)
  await visit(page)
  await screen.findByText('登录后使用从业者工作台')
  signIn()
  await restartPages()
  await expect.poll(currentPagePath).toContain('/pkg-workspace/report/index?id=')
  await screen.findByDisplayValue('林清和 · 紫微精批')
  await press('返回上一页')
  await screen.findByText('免费版 · 已存 1 / 3 份')
  expect(listReports(readerId)).toHaveLength(1)
})

test('a chart beyond the free plan leads to the membership', async () => {
  signIn()
  addReports(readerId, 3)
  leaveReportSeed(chart)
  await visit(page)
  await screen.findByText('无法新建报告')
  await answer('去开通')
  await expect.poll(currentPagePath).toBe('/pkg-workspace/pro/index')
})

test('the studio counts what is left, and deletes only the version that it has shown', async () => {
  signIn(practitionerId)
  addReports(practitionerId, 22)
  await visit(page)
  await press(/^报告$/)
  await press('加载更多（还有 5 份）')
  await screen.findByText('温知夏 · 八字精批')

  await fill('搜报告标题或客户称呼', ' 林砚 ')
  await press('搜索')
  await expect.poll(() => screen.queryAllByRole('button', { name: /^删除/ }).length).toBe(1)
  change(needOwnReport('wr-1', practitionerId), { title: '林砚改过', shareToken: 'live' })
  await press('删除林砚 · 八字精批')
  await answer('确认')
  await press('删除林砚改过')
  await screen.findByText(/客户将无法再打开已交付链接/)
  await answer('确认')
  await screen.findByText('已存 24 份 · 会员不限份数')
})

test('an appointment that is corrected after a lost answer is booked once', async () => {
  signIn()
  await visit(page)
  await press('新增')
  await fill('客户', ' 顾临池 ')
  await fill('选择时间', '19:05')
  cutRoad('POST /practitioner/appointments', 'back')
  await press('保存预约')
  await expect.poll(() => appointments.records.at(-1)?.clientName).toBe('顾临池')
  await fill('选择时间', '09:05')
  await press('保存预约')
  await press(/09:05/)
  await press('确认此预约')
  await expect
    .poll(() => appointments.records.filter(({ userId }) => userId === readerId).map(({ status }) => status))
    .toEqual(['confirmed'])
})

test('an appointment for another day is listed with its day', async () => {
  signIn()
  await visit(page)
  await press('新增')
  await fill('客户', '江听雪')
  await fill('选择日期', '2031-01-10')
  await fill('选择时间', '20:00')
  await press('保存预约')
  await press(/1月10日\s*20:00 江听雪/)
  await screen.findByText('1月10日 20:00 · 江听雪')
  await press('确认此预约')
  await expect.poll(() => appointments.records.at(-1)?.status).toBe('confirmed')
})

test('what was not finished yesterday can be finished today, with its notes', async () => {
  const yesterday = new Date(Date.now() - 86_400_000).toISOString()
  const left = { ...appointments.records[1], id: 'left', userId: readerId, startAt: yesterday }
  appointments.records.push(left)
  writeStorage('vexo:consult-note:left', '年后回访')
  signIn()
  await visit(page)
  await screen.findByText('尚未完结的预约')
  await press(/林砚/)
  await press('开始咨询')
  await press('结束咨询')
  await press('确认完结')
  await expect.poll(() => left).toMatchObject({ status: 'done', note: '年后回访' })
})

test('a fee that is left out after a lost answer is not booked', async () => {
  const now = { ...appointments.records[1], id: 'now', userId: readerId, startAt: new Date().toISOString() }
  appointments.records.push(now)
  signIn()
  await visit(page)
  await press('开始')
  await press('结束咨询')
  await fill('本次收费', '300')
  cutRoad('POST /practitioner/ledger', 'back')
  await press('确认完结')
  await expect.poll(() => handEntries.records.at(-1)).toMatchObject({ userId: readerId, amount: 300 })
  await press('结束咨询')
  await fill('本次收费', '')
  await press('确认完结')
  await expect.poll(() => now.status).toBe('done')
  expect(handEntries.records.filter(({ userId }) => userId === readerId)).toEqual([])
})

test.each([
  ['["qimen","mini-program",7,"bazi"]', ['qimen', 'bazi']],
  [['ruler'], ['ruler']],
  ['[]', workspaceToolDefaults],
  ['{"', workspaceToolDefaults],
])('the stored shortcuts %o are %o', (stored, ids) => {
  writeStorage('vexo:workspace-tools', stored)
  expect(readWorkspaceTools()).toEqual(ids)
})

test('shortcuts are moved, removed and added, and stay so', async () => {
  await visit(page)
  await press(/^排盘$/)
  for (const name of ['管理', '左移八字排盘', '右移八字排盘', '移除立极尺', '添加万年历']) await press(name)
  expect(readWorkspaceTools()).toEqual(['ziwei', 'bazi', 'liuyao', 'qimen', 'hepan', 'calendar'])
})
