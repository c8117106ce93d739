import { refuseNext } from '@server/app'
import { newcomerId, practitionerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { fireEvent, screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { readStorage, writeStorage } from '@/platform/storage'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const busy = new Refusal('服务繁忙')

test('the tab leads to a request that waits, and shows nothing of one person to the next', async () => {
  signIn()
  const stack = await visit('/pages/circles/index')
  await screen.findByRole('button', { name: /^进入圈子：论语晨读/ })
  await press('发现圈子', 'tab')
  await press('命理', 'tab')
  await screen.findByText('审核中')
  await press(/^紫微斗数夜谈/)
  await expect.poll(currentPagePath).toBe('/pkg-circle/circles/my-join-requests')

  signIn(newcomerId)
  await stack.back()
  await press('我的圈子', 'tab')
  await screen.findByText('从一个感兴趣的圈子开始')
  expect(screen.queryByText('审核中')).toBeNull()
})

test('one circle whose posts fail leaves the activity of the others', async () => {
  signIn()
  refuseNext('GET /circles/103/posts', busy)
  await visit('/pages/circles/index?hub=activity')
  await screen.findByText('部分圈内动态加载失败')
  screen.getAllByRole('button', { name: '进入圈子：一日一卦' })
  await press('重新加载')
  await screen.findAllByRole('button', { name: '进入圈子：论语晨读' })
})

test('a join whose answer is lost can be repeated', async () => {
  signIn(newcomerId)
  await visit('/pkg-circle/circles/preview?id=105')
  cutRoad('POST /circles/105/join', 'back')
  await press('免费加入')
  await screen.findByRole('alert')
  await press('免费加入')
  await expect.poll(currentPagePath).toBe('/pkg-circle/circles/detail?id=105')
})

test('the search keeps its words, and a search without results offers to open that circle', async () => {
  writeStorage('circle_search_history', ['诗词', 7, '易经'])
  await visit('/pkg-circle/circles/search')
  async function search(text: string) {
    await fill('搜索圈子', text)
    fireEvent.submit(screen.getByRole('search'))
  }
  await search('\u3000易经 ')
  await screen.findByText('圈子 · 3 / 3 个')
  expect(readStorage('circle_search_history')).toEqual(['易经', '诗词'])

  await search('a&b')
  await press('创建「a&b」圈子')
  expect((await screen.findByPlaceholderText<HTMLInputElement>('2-20 个字')).value).toBe('a&b')
})

test('a page of members that fails leaves the list, and is asked for again', async () => {
  await visit('/pkg-circle/circles/members?id=103')
  await screen.findByText('已显示 20 / 47 位成员')
  refuseNext('GET /circles/103/members', busy)
  await press('加载更多成员')
  await press('重试加载更多成员')
  await screen.findByText('已显示 40 / 47 位成员')
})

test('the affairs name what could not be read, and show the rest', async () => {
  signIn(practitionerId)
  refuseNext('GET /circles/my', busy)
  await visit('/pkg-circle/circles/me')
  await screen.findByText('圈子列表暂时无法读取，其他入口仍可使用。')
  expect(screen.getByLabelText('我的发帖数量').textContent).toMatch(/^\d/)
  await press('重试圈子事务')
  await screen.findByText('加入 6 个圈子 · 创建 2 个')
})

test('the affairs ask a visitor to sign in, and are there once they have', async () => {
  const stack = await visit('/pkg-circle/circles/me')
  await screen.findByText('登录后查看你的圈子事务')
  await press('去登录')
  signIn(practitionerId)
  await stack.back()
  await screen.findByText('加入 6 个圈子 · 创建 2 个')
})

test('filters that hide every circle can be cleared', async () => {
  signIn()
  await visit('/pkg-circle/my-circles/index')
  await press(/我创建的/, 'tab')
  await press('清除筛选')
  await press('管理一日一卦')
  await expect.poll(currentPagePath).toBe('/pkg-circle/circles/dashboard?id=106')
})
