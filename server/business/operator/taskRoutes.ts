import { Refusal, success } from '@server/base/answers'
import { notify } from '@server/base/notify'
import { readBody, readText, readWhole, readWords } from '@server/base/readBody'
import { daysAgo } from '@server/base/records'
import { findOperator, listTeam, nameOperator, needOwnOperator } from '@server/business/partners/operators'
import { needOwnStation } from '@server/business/partners/stations'
import { isActive } from '@server/business/partners/term'
import { Hono } from 'hono'
import { type TeamTaskType, teamTaskTypeLabels } from '@/business/operator/teamTask'
import { needOperatorInService } from './needOperatorInService'
import { tellOperator } from './news'
import { describeTask, describeTerms, listTasks, measureProgress, type Task, teamTasks } from './tasks'

export const routes = new Hono()

const cashPromise = /现金|红包|奖金|返现|返利|提成|(奖励?|发放|补贴)\s*[¥￥]?\s*\d+\s*[元块]/

function readTerms(body: Record<string, unknown>) {
  const [title, desc] = [readWords(body.title, '任务标题', 50), readText(body.desc)]
  if (desc.length > 500) throw new Refusal('任务说明最多 500 字')
  if (cashPromise.test(`${title}\n${desc}`))
    throw new Refusal('任务奖励仅限荣誉表彰/资源位展示，不得承诺现金奖励')
  const type = readText(body.type) as TeamTaskType
  if (!Object.hasOwn(teamTaskTypeLabels, type)) throw new Refusal('请选择任务类型')
  const targetValue = type === 'CUSTOM' ? undefined : readWhole(body.targetValue, 1, Number.MAX_SAFE_INTEGER)
  if (type !== 'CUSTOM' && !targetValue) throw new Refusal('请填写目标值（正整数）')
  const end = Date.parse(readText(body.deadline))
  if (!(end > Date.now())) throw new Refusal('截止日期须晚于当前时间')
  return { title, desc, type, targetValue, deadline: new Date(end).toISOString() }
}

function needTask(id: string, isOwn: (task: Task) => boolean): Task {
  const task = teamTasks.records.find((one) => one.id === id && isOwn(one))
  if (!task) throw new Refusal('任务不存在', 404, 404)
  return task
}

routes.get('/station/operator-dashboard/team-tasks', (c) => {
  const { id } = needOwnOperator(c)
  return c.json(success({ items: listTasks(({ operatorId }) => operatorId === id).map(describeTask) }))
})

routes.post('/station/operator-dashboard/team-tasks', async (c) => {
  const operator = needOperatorInService(c)
  const body = await readBody(c)
  const [terms, requestId] = [readTerms(body), readText(body.requestId)]
  const [known] = listTasks((task) => task.operatorId === operator.id && task.requestId === requestId)
  if (requestId && known) return c.json(success(describeTask(Object.assign(known, terms))))

  const assigned = listTeam(operator).filter(isActive)
  if (!assigned.length) throw new Refusal('团队里还没有运营中的站长，先邀请站长加入')
  const stationIds = assigned.map(({ id }) => id)
  const task = {
    ...terms,
    id: crypto.randomUUID(),
    operatorId: operator.id,
    createdAt: daysAgo(0),
    stationIds,
    doneAt: {},
    requestId,
  }
  teamTasks.records.push(task)
  const content = `${nameOperator(operator)}发布了「${task.title}」，可在分站管理中查看进度。`
  const notice = { type: 'SYSTEM' as const, targetType: 'STATION_PANEL', title: '新的团队任务', content }
  for (const { userId } of assigned) notify(userId, notice)
  return c.json(success(describeTask(task)))
})

routes.put('/station/operator-dashboard/team-tasks/:id/close', (c) => {
  const { id } = needOwnOperator(c)
  needTask(c.req.param('id'), ({ operatorId }) => operatorId === id).closedAt ??= daysAgo(0)
  return c.json(success())
})

routes.get('/station/dashboard/team-tasks/my', (c) => {
  const station = needOwnStation(c)
  const operator = findOperator(station.operatorId)
  if (!operator) return c.json(success({ inTeam: false, items: [] }))
  const items = listTasks(({ stationIds }) => stationIds.includes(station.id)).map((task) => ({
    taskId: task.id,
    ...describeTerms(task),
    ...measureProgress(task, station),
    operatorName: nameOperator(operator),
  }))
  return c.json(success({ inTeam: true, items }))
})

routes.put('/station/dashboard/team-tasks/:id/complete', (c) => {
  const station = needOwnStation(c)
  const task = needTask(c.req.param('id'), ({ stationIds }) => stationIds.includes(station.id))
  if (task.doneAt[station.id]) return c.json(success())
  if (task.type !== 'CUSTOM') throw new Refusal('该任务由系统按真实数据自动结算')
  if (task.closedAt) throw new Refusal('任务已关闭')
  if (task.deadline < daysAgo(0)) throw new Refusal('任务已截止')
  task.doneAt[station.id] = daysAgo(0)
  tellOperator(station, '团队任务', `「${station.name}」完成了「${task.title}」。`)
  return c.json(success())
})
