import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { articles } from '@server/circles/posts/articles'
import { clientConfig } from '@server/core/config'
import { courses } from '@server/courses/catalogue/courses'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { refreshClientConfig } from '@/core/config/configRefresh'
import { currentPagePath } from '@/core/navigation/navigation'
import { readStorage } from '@/platform/storage'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const home = '/pages/index/index'
const feedCall = 'GET /recommend/smart-feed/feed'
const refusal = new Refusal('服务繁忙')

const listCards = () => screen.queryAllByRole('link', { name: /^查看/ })
const reachEnd = () => document.querySelector('.page-scroller')!.dispatchEvent(new Event('scroll'))

test('a tap on a card opens it, and the first page is there at the next start', async () => {
  await visit(home)
  await press('查看子平入门十二讲', 'link')
  await expect.poll(currentPagePath).toBe('/pkg-course/detail/index?id=1001')

  refuseNext(feedCall, refusal)
  await visit(home)
  await screen.findByRole('link', { name: '查看子平入门十二讲' })
})

test('a page goes on after one from which posts were dropped', async () => {
  await visit(home)
  await expect.poll(() => listCards().length).toBe(19)
  expect(screen.queryByText('已到卷尾')).toBeNull()
  reachEnd()
  await expect.poll(() => listCards().length).toBeGreaterThan(30)
})

test('a channel that fails takes the place of the one before, until a retry works', async () => {
  signIn()
  await visit(home)
  await screen.findByRole('link', { name: '查看子平入门十二讲' })
  refuseNext(feedCall, refusal)
  await press('关注', 'tab')
  await screen.findByText('加载失败，请检查网络后重试')
  expect(listCards()).toEqual([])
  await press('重新加载')
  await screen.findByRole('link', { name: '查看冬至一阳生：节气与养藏' })
})

test('同城 has a page of its own', async () => {
  await visit(home)
  await press('同城', 'tab')
  await expect.poll(currentPagePath).toBe('/pkg-discover/same-city/feed')
})

test('an empty feed leaves nothing for the next start', async () => {
  await visit(home)
  await expect.poll(() => readStorage('feed:home:cache')).toHaveLength(19)
  await press('关注', 'tab')
  await press('去发现关注')
  await expect.poll(currentPagePath).toBe('/pages/discover/index')
})

test('what the server has closed is not shown', async () => {
  clientConfig.records.features.client_live_module = false
  clientConfig.records.ui.presentation = {
    schemaVersion: 1,
    entries: [{ id: 'course', visible: false, order: 0 }],
    homeChannels: ['hot', 'recommend'],
  }
  await visit(home)
  await refreshClientConfig(true)
  await screen.findByRole('link', { name: `查看${articles.records[0].title}` })
  expect(screen.queryByRole('link', { name: '直播' })).toBeNull()
  expect(screen.queryByRole('link', { name: `查看${courses.records[0].title}` })).toBeNull()
  expect(screen.getAllByRole('tab').map((tab) => tab.textContent)).toEqual(['热门', '推荐'])
})

test('entries and tabs link to addresses that open by themselves', async () => {
  await visit(home)
  const hrefOf = async (name: string) => (await screen.findByRole('link', { name })).getAttribute('href')
  expect(await hrefOf('发现')).toBe(`${import.meta.env.BASE_URL}pages/discover/index`)
  expect(await hrefOf('直播')).toBe(`${import.meta.env.BASE_URL}pkg-live/plaza/index`)
})
