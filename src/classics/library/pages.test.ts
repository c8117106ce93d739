import { refuseNext } from '@server/app'
import { readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { classics } from '@server/catalogue/classics'
import { callAs } from '@server/testing/callAs'
import { fireEvent, screen } from '@testing-library/dom'
import { beforeEach, expect, test } from 'vitest'
import { toCategoryPage } from '@/classics/records/library'
import { currentPagePath } from '@/core/navigation/navigation'
import { cutRoad } from '@/testing/cutRoad'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const busy = new Refusal('服务器忙')
const tap = async (name: string | RegExp, role = 'button') =>
  (await screen.findByRole(role, { name })).click()

beforeEach(() => signIn())

test.each([
  [{ total: 7, config: { name: '经', count: '1,234' } }, 7],
  [{ config: { name: '经', count: '1,234' } }, 1234],
  [{ config: { name: '经', count: '' }, books: [{ id: '1', title: '论语' }] }, 1],
  [null, 0],
])('a category answered as %j has %i books', (answer, total) => {
  expect(toCategoryPage(answer, 2)).toMatchObject({ total, page: 2, hasMore: false })
})

test('a search that fails is an error with a retry, and then finds the book by its words', async () => {
  await visit('/pkg-classics/search/index')
  const word = await screen.findByRole('button', { name: '上善若水' })
  refuseNext('GET /classics/search', busy)
  word.click()
  await screen.findByText('服务器忙')
  expect(screen.queryByText('未找到相关古籍')).toBeNull()
  await tap(/重试/)
  await screen.findByText('共找到 1 部古籍')
})

test('换一批 brings every book before one comes again, and a kind shows its own books', async () => {
  await visit('/pkg-classics/home/index')
  const listed = () =>
    screen
      .queryAllByRole('button', { name: /^榜单第/ })
      .map((row) => row.getAttribute('aria-label')?.slice(8))
  await expect.poll(listed).toHaveLength(5)
  const seen = listed()
  while (seen.length < classics.records.length - 5) {
    await tap('换一批古籍榜单')
    await expect.poll(listed).not.toContain(seen.at(-1))
    seen.push(...listed())
  }
  expect(new Set(seen).size).toBe(seen.length)

  await tap('佛学', 'tab')
  await expect.poll(listed).toEqual([expect.stringContaining('心经'), expect.stringContaining('金刚经')])
  await tap('小说', 'tab')
  await screen.findByText('馆里还没有小说类的书')
})

test('the page of no book says so', async () => {
  await visit('/pkg-classics/detail/index')
  await screen.findByText(/缺少古籍编号/)
})

test('a related book does not inherit the favourite mark when its own cannot be read', async () => {
  await visit('/pkg-classics/detail/index?id=4002')
  await screen.findByRole('button', { name: '已收藏' })
  refuseNext('GET /classic/favorites/4007/status', busy)
  await tap(/^大学/)
  await screen.findByRole('button', { name: '收藏' })
  expect(currentPagePath()).toBe('/pkg-classics/detail/index?id=4007')
})

test('a cleared history shows only what is read later, and the shelf keeps its books', async () => {
  await visit('/pkg-classics/bookshelf/index')
  await tap('浏览历史', 'tab')
  await tap('清空历史记录')
  ;(await screen.findByText('清空')).click()
  await screen.findByText('读过的书会按时间排在这里')

  await callAs(readerId, 'PUT /classic/progress/4003', { chapterId: '4003-34', progress: 42 })
  await tap(/我的书签/)
  await screen.findByText(/点卡片回到书中位置/)
  await tap('返回上一页')
  await screen.findByText('第三十四章')
  expect(screen.queryByRole('button', { name: '论语' })).toBeNull()
  await tap('书架', 'tab')
  await tap('已读完 · 重读')
  await expect.poll(currentPagePath).toBe('/pkg-classics/reader/index?bookId=4007&chapterId=4007-1')
})

test.each([
  ['is refused', () => refuseNext('DELETE /classic/bookmarks/b2', busy), '服务器忙'],
  ['loses its answer', () => cutRoad('DELETE /classic/bookmarks/b2', 'back'), /网络连接失败/],
])(
  'when one delete of two %s, only that one stays selected, and a second try ends it',
  async (_, arrange, told) => {
    await visit('/pkg-classics/bookmarks/index')
    await tap('更多')
    ;(await screen.findByText('批量管理')).click()
    await screen.findByRole('button', { name: '删除 (0)' })
    await tap(/学而不思/)
    await tap(/上善若水/)
    arrange()
    await tap('删除 (2)')
    await screen.findByText(told)
    await tap('删除 (1)')
    await screen.findByRole('button', { name: '更多' })
    await screen.findByText(/共 1 枚/)
  },
)

async function editFirstNote(text: string) {
  await visit('/pkg-classics/notes/index')
  ;(await screen.findAllByRole('button', { name: '更多操作' }))[0].click()
  ;(await screen.findByText('编辑')).click()
  fireEvent.input(await screen.findByRole('textbox', { name: '笔记内容' }), { target: { value: text } })
}

test('a note that is changed on another phone stays, beside what is written here', async () => {
  await editFirstNote('先问自己。')
  await callAs(readerId, 'PUT /classic/notes/n1', { content: '在另一部手机上改过。' })
  await tap('保存')
  await screen.findByText('在另一部手机上改过。')
  await screen.findByText('先问自己。')
})

test('a note that could not be saved stays in its editor, through a reload too', async () => {
  await editFirstNote(' 日省其身 ')
  refuseNext('PUT /classic/notes/n1', busy)
  await tap('保存')
  await screen.findByText('服务器忙')
  await visit('/pkg-classics/notes/index')
  await screen.findByDisplayValue('日省其身')
  await tap('保存')
  await screen.findByText('日省其身')
})

test('shelving a book does not write over a place that another phone has saved', async () => {
  await visit('/pkg-classics/detail/index?id=4011')
  const shelve = await screen.findByRole('button', { name: '加入书架' })
  await callAs(readerId, 'PUT /classic/progress/4011', { chapterId: '4011-6', progress: 46 })
  shelve.click()
  await screen.findByRole('button', { name: '已在书架' })
  expect((await callAs(readerId, 'GET /classic/progress/4011')).data.chapterId).toBe('4011-6')
})
