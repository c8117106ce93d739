import { Refusal, success } from '@server/base/answers'
import { readBody, readText, readWhole } from '@server/base/readBody'
import { needOwnStationById } from '@server/business/partners/stations'
import { statusOf } from '@server/business/partners/term'
import { type Context, Hono } from 'hono'
import { boards, listPinnable, slotsOfBoard } from './boards'
import { listBoards, listSlots, replacePins } from './pins'

export const routes = new Hono()

/** The rest of a long catalogue is found by searching. */
const mostListed = 60

const needStation = (c: Context) => needOwnStationById(c, c.req.param('id'))

function needBoard(value: unknown): string {
  const found = boards.find(({ board }) => board === value)
  if (!found) throw new Refusal('没有这个板块')
  return found.board
}

routes.get('/station-pinned/:id', (c) => c.json(success(listBoards(needStation(c)))))

routes.get('/station-pinned/:id/summary', (c) => {
  const summary = listBoards(needStation(c)).map(({ board, label, slots }) => ({
    board,
    label,
    count: slots.filter(({ content }) => content).length,
    total: slots.length,
  }))
  return c.json(success(summary))
})

routes.get('/station-pinned/:id/catalog', (c) => {
  needStation(c)
  const { board, filterBoard = 'all', q = '', status } = c.req.query()
  const items = listPinnable(
    needBoard(board === 'home' && filterBoard !== 'all' ? filterBoard : board),
  ).filter(
    ({ title, liveStatus }) =>
      title.toLowerCase().includes(q.toLowerCase()) && (!status || liveStatus === status),
  )
  return c.json(success({ items: items.slice(0, mostListed), total: items.length }))
})

const whyClosed = {
  PENDING: '分站尚未完成支付，开通后才能设置主推位',
  EXPIRED: '分站已到期，续费后才能调整主推位',
  DISABLED: '分站已被平台停用，请先联系平台客服',
}

routes.put('/station-pinned/:id/batch', async (c) => {
  const station = needStation(c)
  const status = statusOf(station)
  if (status !== 'ACTIVE') throw new Refusal(whyClosed[status])
  const body = await readBody(c)
  const board = needBoard(body.board)
  if (!Array.isArray(body.slots)) throw new Refusal('主推位数据不正确')
  const things = listPinnable(board)
  const filled = body.slots.map(Object).flatMap((slot) => {
    const [contentType, contentId] = [slot.contentType, slot.contentId].map(readText)
    const slotIndex = readWhole(slot.slotIndex, 0, slotsOfBoard - 1)
    if (slotIndex === undefined) throw new Refusal('主推位数据不正确')
    if (!contentId) return []
    if (!things.some((thing) => thing.id === contentId && thing.contentType === contentType))
      throw new Refusal(`第 ${slotIndex + 1} 个主推位的内容已下架或不属于该板块，请替换`)
    return { slotIndex, contentType, contentId }
  })
  if (new Set(filled.map(({ contentType, contentId }) => contentType + contentId)).size < filled.length)
    throw new Refusal('同一内容不能在一个板块重复锁定')
  if (new Set(filled.map(({ slotIndex }) => slotIndex)).size < filled.length)
    throw new Refusal('主推位数据不正确')
  replacePins(station, board, filled)
  return c.json(success({ board, slots: listSlots(station, board) }))
})
