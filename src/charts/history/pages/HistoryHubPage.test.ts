import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import type { ReportSummary } from '@/charts/reports/chartReport'
import { chartReportApi } from '@/charts/reports/chartReportApi'
import { currentPagePath } from '@/core/navigation/navigation'
import { clearSession } from '@/core/session/session'
import { storage } from '@/platform/storage'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const hub = '/paipan/history'

test('a tool and a word narrow the records, also those beyond the first thousand', async () => {
  const mine = vi.spyOn(chartReportApi, 'mine')
  storage.set(
    'vexo:meihua-history',
    Array.from({ length: 1000 }, (_, index) => ({ matter: '问事', ts: 10 + index })),
  )
  storage.set('vexo:bazi-history', [
    { name: '林清和', ts: 2 },
    { name: '顾望舒', ts: 1 },
  ])
  await visit(hub)
  await screen.findByRole('tab', { name: /全部\s*1000/ })
  await press(/八字排盘\s*2/, 'tab')
  await screen.findByText('顾望舒')
  await fill('搜姓名 / 问事', ' 清和 ')
  await expect.poll(() => screen.queryByText('顾望舒')).toBeNull()
  screen.getByText('清和')
  await fill('搜姓名 / 问事', '问事')
  await screen.findByText('没有匹配的记录')
  expect(mine).not.toHaveBeenCalled()
})

test('the records leave with the person who signs out in another tab', async () => {
  signIn()
  storage.set('vexo:bazi-history', [{ name: '林清和', ts: 1 }])
  await visit(hub)
  await screen.findByText('林清和')
  clearSession()
  await expect.poll(() => screen.queryByText('林清和')).toBeNull()
})

test('a failed second page of reports keeps the first, and is asked for again', async () => {
  const pageOf = (page: number, clientName: string) => {
    const report: ReportSummary = {
      id: `r${page}`,
      paipanRecordId: 'a&b',
      reportType: 'career',
      clientName,
      createdAt: '',
    }
    return { items: [report], total: 2, page, pageSize: 1 }
  }
  const mine = vi
    .spyOn(chartReportApi, 'mine')
    .mockResolvedValueOnce(pageOf(1, '林清和'))
    .mockRejectedValueOnce(new Error('服务繁忙'))
    .mockResolvedValueOnce(pageOf(2, '未知'))
  signIn()
  await visit(hub)
  await press('查看更多报告')
  await press('加载失败，点击重试')
  await screen.findByText('林清和的报告')
  await screen.findByText('未命名排盘的报告')
  expect(mine.mock.calls.flat()).toEqual([1, 2, 2])
  await press(/林清和的报告/)
  await expect.poll(currentPagePath).toContain('/pkg-paipan/bazi/ai-report?recordId=a%26b')
})
