import { readerId, stationMasterId } from '@server/base/accounts'
import { fellows } from '@server/base/fellows'
import { callAs } from '@server/testing/callAs'
import { expect, test } from 'vitest'
import { formatLedgerYuan } from '@/core/format'
import { drawPosterPicture } from './materialPictures'

const asMaster = async (call: string, body?: object) => (await callAs(stationMasterId, call, body)).data
const page = '/station/micro-page/xiling-home'
const neighbour = fellows[0].id

test.each([
  [readerId, 'PUT /station/my', { name: '别家' }, '您还没有开通分站'],
  [readerId, 'POST /station/assistant/chat', { query: '收益' }, '您还没有开通分站'],
  [neighbour, 'GET /station/promotion/materials?stationId=9001', undefined, '只能管理自己的分站'],
  [neighbour, `DELETE ${page}/components/floor-0`, undefined, '页面不存在'],
  [stationMasterId, 'PUT /station/my', { themeColor: 'red' }, '主题色格式不正确'],
  [stationMasterId, `PUT ${page}/components/sort`, { componentIds: ['floor-0'] }, '楼层已有变动'],
  [
    stationMasterId,
    `POST ${page}/components`,
    { type: 'banner', config: { images: [{ url: '', link: 'javascript:alert(1)' }] } },
    '跳转链接须以',
  ],
])('%s is refused %s', async (userId, call, body, message) => {
  expect((await callAs(userId, call, body)).message).toContain(message)
})

test('the settings change how a station looks, and never its code or its term', async () => {
  const { expireAt } = await asMaster('GET /station/my')
  await asMaster('PUT /station/my', { name: '孤山书屋', code: 'OTHER', expireAt: '2999-01-01' })
  expect(await asMaster('GET /station/my')).toMatchObject({ code: 'XILING', expireAt })
  expect((await asMaster('GET /station/brand/XILING/template')).name).toBe('孤山书屋')
})

test('visitors get a micro-page as it was last published', async () => {
  const readPublic = async () => (await callAs(undefined, 'GET /station/brand/XILING/micro-page')).data
  expect(await readPublic()).toBeNull()
  await asMaster(`POST ${page}/publish`)
  await asMaster(`DELETE ${page}/components/floor-0`)
  expect((await readPublic()).components).toHaveLength(3)
  await asMaster(`POST ${page}/publish`)
  expect((await readPublic()).components).toHaveLength(2)
})

test("a station's name cannot put markup into its posters", () => {
  const art = { verse: ['一', '二'] as [string, string], source: '三', paper: '#fff', ink: '#000' }
  expect(drawPosterPicture(art, '<script>', 'https://example.com')).not.toContain('<script')
})

test.each([
  ['分析我本周的经营情况', '近 7 天经营'],
  ['我该先处理哪些经营事项？', '按轻重缓急'],
  ['如何提升分站客户复购？', '客户与复购'],
  ['帮我设计一套推广策略', '四周推广安排'],
  ['哪个推广渠道表现更好？', '推广渠道'],
  ['佣金什么时候到账', '结算提醒'],
  ['子平入门十二讲适合谁', '子平入门十二讲'],
])('the assistant answers %s', async (query, words) => {
  const { content } = await asMaster('POST /station/assistant/chat', { query })
  expect(content).toContain(words)
  expect(content).not.toMatch(/undefined|NaN/)
})

test("the assistant tells the station's own figure, in a conversation that nobody else reads or clears", async () => {
  const { monthEarning } = await asMaster('GET /station/my')
  const { content, conversationId } = await asMaster('POST /station/assistant/chat', {
    query: '解读本月收益变化',
  })
  expect(content).toContain(formatLedgerYuan(monthEarning))
  const session = `/station/assistant/session?conversationId=${conversationId}`
  expect((await callAs(neighbour, `GET ${session}`)).data.messages).toEqual([])
  await callAs(neighbour, `DELETE ${session}`)
  expect((await asMaster(`GET ${session}`)).messages).toHaveLength(2)
})
