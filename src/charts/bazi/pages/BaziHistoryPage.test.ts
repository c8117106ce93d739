import { findByText, screen } from '@testing-library/dom'
import { beforeEach, expect, test, vi } from 'vitest'
import { baziGroupStore, baziHistoryStore } from '@/charts/bazi/baziHistory'
import { currentPagePath } from '@/core/navigation/navigation'
import { confirm } from '@/platform/dialogs'
import { fill, press } from '@/testing/fill'
import { visit } from '@/testing/visit'
import './BaziHistoryPage.vue' // otherwise loaded when they are opened
import './BaziResultPage.vue'

vi.mock('@/platform/dialogs', async (load) => ({ ...(await load<object>()), confirm: vi.fn() }))

const address = '/pkg-paipan/bazi/history/index'
const names = () => baziHistoryStore.load().map(({ name }) => name)
const shownNames = () => [...document.querySelectorAll('.record .clamp')].map((name) => name.textContent)

beforeEach(() => {
  const cast = { gender: '男', year: 1990, month: 1, day: 1, hour: 12, minute: 0 }
  const [yearGan, yearZhi, monthGan, monthZhi, dayGan, dayZhi, hourGan, hourZhi] = '己巳丙子丙寅甲午'
  const pillars = { yearGan, yearZhi, monthGan, monthZhi, dayGan, dayZhi, hourGan, hourZhi }
  for (const name of ['陈', '周', '林']) {
    vi.setSystemTime(Date.now() + 1000)
    baziHistoryStore.save({ ...cast, name, ...(name === '林' && { pillars, group: '家人' }) })
  }
  vi.mocked(confirm).mockReset().mockResolvedValue(true)
})

test('charts are found by name, pillar and group, and open again', async () => {
  await visit(address)
  await screen.findByText('周')
  await fill('搜索姓名 / 四柱 / 出生年月', '丙寅')
  await expect.poll(shownNames).toEqual(['林'])
  await fill('搜索姓名 / 四柱 / 出生年月', '壬寅')
  await screen.findByText('没有匹配的记录')
  await press('清空搜索')
  await press('家人', 'tab')
  await expect.poll(shownNames).toEqual(['林'])
  await press(/林/)
  await expect.poll(currentPagePath).toContain('/pkg-paipan/bazi/result?name=%E6%9E%97')
})

test('chosen charts are pinned, moved and deleted', async () => {
  await visit(address)
  const choose = async (...names: string[]) => {
    await press('管理')
    for (const name of names) await press(new RegExp(name), 'checkbox')
  }
  await choose('陈')
  await press('置顶/取消')
  expect(names()).toEqual(['陈', '林', '周'])
  await screen.findByText('置顶')

  await choose('周', '陈')
  await press('分组')
  await press('朋友')
  expect(baziHistoryStore.load().map(({ group }) => group)).toEqual(['朋友', '家人', '朋友'])

  await choose('周', '陈')
  vi.mocked(confirm).mockResolvedValueOnce(false)
  await press('删除（2）')
  expect(names()).toHaveLength(3)
  await press('删除（2）')
  await expect.poll(names).toEqual(['林'])
})

test('a group takes its charts along when it is renamed, and leaves them when it goes', async () => {
  await visit('/pkg-paipan/bazi/history/groups')
  await press(/家人.*1 条/)
  await fill('分组名称', '朋友')
  await press('保存')
  await findByText(document.body, '该分组已存在')
  await fill('分组名称', '家里人')
  await press('保存')
  await press(/家里人.*1 条/)
  expect(baziHistoryStore.load()[0].group).toBe('家里人')
  await press('删除分组')
  await expect.poll(baziGroupStore.load).toEqual(['全部', '朋友', '客户'])
  expect(baziHistoryStore.load()[0].group).toBe('全部')
  expect(names()).toHaveLength(3)
})
