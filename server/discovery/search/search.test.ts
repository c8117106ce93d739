import { poetId, readerId } from '@server/base/accounts'
import { callAs } from '@server/testing/callAs'
import { expect, test } from 'vitest'
import { path } from '@/core/server/path'

async function search(keyword: string, more = ''): Promise<Record<string, string[]>> {
  const { data } = await callAs(undefined, `GET ${path`/search?q=${keyword}`}${more}`)
  const nameOf = ({ title, name, nickname }: Record<string, string>) => title ?? name ?? nickname
  return Object.fromEntries(Object.keys(data).map((list) => [list, data[list].map(nameOf)]))
}

test.each([
  ['学而时习之', 'classics', '论语'],
  ['學而時習之，不亦說乎', 'contents', '论语 · 学而第一'],
  ['《论语》', 'classics', '论语'],
  ['苏轼', 'classics', '东坡乐府'],
  ['明月松间照', 'contents', '山居秋暝'],
  ['程伯衡', 'users', '程伯衡'],
  ['程伯衡 周易', 'courses', '周易六十四卦精读'],
  ['茶', 'classics', '茶经'],
  ['論語', 'classics', '论语'],
  ['易经', 'classics', '周易'],
  ['关雎', 'classics', '诗经'],
  ['乾卦', 'contents', '周易 · 乾 · 乾为天'],
  ['八字入门', 'courses', '子平入门十二讲'],
  ['《庄子·逍遥游》', 'contents', '庄子 · 逍遥游'],
  ['程伯衡老师', 'users', '程伯衡'],
  ['喝茶有什么讲究', 'classics', '茶经'],
  ['庄子和老子有什么区别', 'circles', '老庄会读'],
])('%s finds first, among the %s, %s', async (keyword, list, first) => {
  expect((await search(keyword))[list][0]).toBe(first)
})

test.each(['', '   ', '%', '.*', '<b>学</b>', '学'.repeat(3000)])(
  '%# finds nothing, and is no fault',
  async (keyword) => {
    expect(await search(keyword)).toEqual({})
  },
)

test('a tab has only its own kind, page by page', async () => {
  const [first, second] = await Promise.all(
    [1, 2].map((page) => search('之', `&type=classic&pageSize=3&page=${page}`)),
  )
  expect(Object.keys(first)).toEqual(['classics'])
  expect(new Set([...first.classics, ...second.classics]).size).toBe(6)
})

test.each([
  ['学而时习之是什么意思？', /出自《论语·学而第一》.*温习/],
  ['如何看风水', /《葬经》/],
  ['怎么泡岩茶', /苏茗在《.+》里说：「.*岩茶/],
  ['我想看看八字', /^想自己看一看，“工具”里有八字排盘。\n沈砚秋/],
  ['今天股票涨吗', /不敢乱说/],
  ['孔子是哪一年生的', /公元前551年/],
])('the answer to %s comes from what was found', async (query, said) => {
  expect((await callAs(readerId, 'POST /search/ai', { query })).data.answer).toMatch(said)
})

test('the history is each person’s own, and no part of the hot words', async () => {
  for (const keyword of ['私事', '茶', '私事'])
    await callAs(readerId, path`GET /search/history/save?keyword=${keyword}`)
  await callAs(poetId, 'DELETE /search/history')
  expect((await callAs(readerId, 'GET /search/history')).data).toMatchObject([
    { keyword: '私事' },
    { keyword: '茶' },
  ])
  expect((await callAs(poetId, 'GET /search/history')).data).toEqual([])
  expect(JSON.stringify(await callAs(poetId, 'GET /search/hot?limit=50'))).not.toContain('私事')
})
