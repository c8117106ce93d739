import { stationMasterId } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readOptional, readText, readTexts, readWhole, readWords } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { needOpenStation, needOwnStation } from '@server/business/partners/stations'
import { isActive } from '@server/business/partners/term'
import { type Context, Hono } from 'hono'
import { type BlockConfig, type MicroPageBlock, sortBlocks } from '@/business/promo/microPage'
import { listIn } from '@/core/server/listIn'
import { readAddress } from './readFields'

export const routes = new Hono()

interface StoredPage {
  id: string
  userId: string
  name: string
  components: (MicroPageBlock & { requestId?: string })[]
  /** The floors as they were when it was last published; later changes wait for the next time. */
  published?: MicroPageBlock[]
}

const pages = keep((): StoredPage[] => {
  const floors = [
    [
      'richtext',
      '本月共读',
      { content: '本月共读《论语·学而》，每周六下午在孤山脚下碰面，带上书和问题就好。' },
    ],
    ['master-card', '站长名片', { intro: '办了十来年读书会，只荐自己读过的书。', showStats: true }],
    ['recommend', '精选推荐', { source: 'recommend' }],
  ] as const
  const components = floors.map(([type, title, config], sortOrder) => ({
    id: `floor-${sortOrder}`,
    type,
    title,
    config,
    sortOrder,
  }))
  return [{ id: 'xiling-home', userId: stationMasterId, name: '分站首页', components }]
})
addPersonalData('posts', 'microPages', ownRecords(pages))

const configReaders = new Map<string, (sent: Record<string, unknown>) => BlockConfig>([
  ['richtext', ({ content }) => ({ content: readOptional(content, '公告内容', 500) })],
  [
    'master-card',
    ({ intro, showStats }) => ({
      intro: readOptional(intro, '个人简介', 200),
      showStats: showStats === true,
    }),
  ],
  ['recommend', () => ({ source: 'recommend' })],
  [
    'banner',
    ({ images }) => ({
      images: listIn<Record<string, unknown>>(images).map((row) => ({
        url: readAddress(row?.url, '图片地址'),
        link: readAddress(row?.link, '跳转链接'),
      })),
    }),
  ],
  ['recommend-course', ({ courseIds }) => ({ courseIds: readTexts(courseIds) })],
  ['recommend-agent', ({ agentIds }) => ({ agentIds: readTexts(agentIds) })],
])

function readBlock(type: string, { title, config }: Record<string, unknown>) {
  const readConfig = configReaders.get(type)
  if (!readConfig) throw new Refusal('不支持这种楼层')
  return { type, title: readOptional(title, '楼层标题', 20), config: readConfig(Object(config)) }
}

const listPages = (userId: string) => pages.records.filter((page) => page.userId === userId)

function needOwnPage(c: Context): StoredPage {
  const page = listPages(needOwnStation(c).userId).find(({ id }) => id === c.req.param('pageId'))
  if (!page) throw new Refusal('页面不存在', 404, 404)
  return page
}

const describePage = ({ id, name, components, published }: StoredPage) => ({
  id,
  name,
  status: published ? 'PUBLISHED' : 'DRAFT',
  components: sortBlocks(components).map(({ requestId, ...block }) => block),
})

routes.get('/station/micro-page/my', (c) =>
  c.json(success(listPages(needOwnStation(c).userId).map(describePage))),
)

routes.get('/station/micro-page/:pageId', (c) => c.json(success(describePage(needOwnPage(c)))))

/** Two tabs that both find no page get the same one. */
routes.post('/station/micro-page', async (c) => {
  const { userId } = needOwnStation(c)
  const name = readWords((await readBody(c)).name, '页面名称', 20)
  const known = listPages(userId).find((page) => page.name === name)
  const page = known ?? { id: crypto.randomUUID(), userId, name, components: [] }
  if (!known) pages.records.push(page)
  return c.json(success(describePage(page)))
})

routes.post('/station/micro-page/:pageId/components', async (c) => {
  const page = needOwnPage(c)
  const sent = await readBody(c)
  const requestId = readText(sent.requestId)
  const known = page.components.find((block) => requestId && block.requestId === requestId)
  if (known) return c.json(success(known))
  const sortOrder = readWhole(sent.sortOrder, 0, 9999) ?? page.components.length
  const block = { id: crypto.randomUUID(), ...readBlock(readText(sent.type), sent), sortOrder, requestId }
  page.components.push(block)
  return c.json(success(block))
})

routes.put('/station/micro-page/:pageId/components/sort', async (c) => {
  const page = needOwnPage(c)
  const ids = readTexts((await readBody(c)).componentIds)
  if (ids.length !== page.components.length || page.components.some(({ id }) => !ids.includes(id)))
    throw new Refusal('楼层已有变动，请刷新后再排序', 409, 409)
  for (const block of page.components) block.sortOrder = ids.indexOf(block.id)
  return c.json(success())
})

routes.put('/station/micro-page/:pageId/components/:blockId', async (c) => {
  const block = needOwnPage(c).components.find(({ id }) => id === c.req.param('blockId'))
  if (!block) throw new Refusal('这个楼层已被删除', 404, 404)
  Object.assign(block, readBlock(block.type, await readBody(c)))
  return c.json(success())
})

routes.delete('/station/micro-page/:pageId/components/:blockId', (c) => {
  const page = needOwnPage(c)
  page.components = page.components.filter(({ id }) => id !== c.req.param('blockId'))
  return c.json(success())
})

routes.post('/station/micro-page/:pageId/publish', (c) => {
  const page = needOwnPage(c)
  if (!isActive(needOwnStation(c))) throw new Refusal('分站不在服务期内，暂不能发布', 403, 403)
  if (!page.components.length) throw new Refusal('请先添加至少一个楼层')
  for (const other of listPages(page.userId)) other.published = undefined
  page.published = structuredClone(describePage(page).components)
  return c.json(success())
})

routes.get('/station/brand/:code/micro-page', (c) => {
  const page = listPages(needOpenStation(c.req.param('code')).userId).find(({ published }) => published)
  return c.json(success(page && { ...describePage(page), components: page.published }))
})
