import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { path } from '@/core/server/path'
import { holdRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { visit } from '@/testing/visit'

const open = (keyword: string) => visit(path`/pkg-search/search/result?keyword=${keyword}`)
const countSearches = () =>
  vi.mocked(fetch).mock.calls.filter(([url]) => String(url).includes('/search?')).length

test('a slow answer to an earlier keyword does not replace the newest', async () => {
  const held = holdRoad(path`GET /search?q=${'论语'}&page=1&pageSize=20`)
  await open('论语')
  const letGo = await held
  await fill('搜索课程、圈子、商品', '茶')
  await press('搜索')
  await screen.findByRole('link', { name: '茶经' })
  letGo()
  await screen.findByText('AI智能总结')
  screen.getByRole('link', { name: '茶经' })
  expect(screen.queryByRole('link', { name: '论语' })).toBeNull()
})

test('the summary has its room before it comes, and keeps it when it fails', async () => {
  const held = holdRoad('POST /search/ai/summary')
  refuseNext('POST /search/ai/summary', new Refusal('服务繁忙'))
  await open('茶')
  const letGo = await held
  screen.getByRole('link', { name: '茶经' })
  screen.getByRole('status', { name: '正在总结' })
  letGo()
  await screen.findByText(/没能总结/)
})

test('a failed tab can be tried again, and the overview comes back with its summary, unasked', async () => {
  vi.spyOn(globalThis, 'fetch')
  await open('茶')
  await screen.findByText('AI智能总结')
  refuseNext('GET /search', new Refusal('服务繁忙'))
  await press('古籍', 'tab')
  await screen.findByText('搜索失败，请重试')
  await press('重试')
  await screen.findByText('已经到底了')
  await press('综合', 'tab')
  await screen.findByText('AI智能总结')
  expect(countSearches()).toBe(3)
})

test.each(['', '100%', '<img src=x>', '(a+'])(
  '%j finds nothing, and hot words are offered',
  async (keyword) => {
    await open(keyword)
    await screen.findByText('没有找到相关内容')
    await screen.findByRole('button', { name: '论语' })
    expect(screen.getByRole<HTMLInputElement>('searchbox').value).toBe(keyword)
  },
)
