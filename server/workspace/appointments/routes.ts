import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readText, readWords } from '@server/base/readBody'
import { addOnce, needOwn } from '@server/workspace/privateRecords'
import { Hono } from 'hono'
import { appointmentChannels, appointmentServices, isOver } from '@/workspace/appointments/appointment'
import { appointments } from './appointments'

export const routes = new Hono()

routes.post('/practitioner/appointments', async (c) => {
  const userId = needUser(c).id
  const body = await readBody(c)
  const [service, channel, start] = [
    readText(body.service),
    readText(body.channel),
    new Date(readText(body.startAt)),
  ]
  if (!appointmentServices.includes(service) || !appointmentChannels.includes(channel))
    throw new Refusal('请选择服务类型与咨询形式')
  if (Number.isNaN(start.getTime())) throw new Refusal('预约时间无效，请重新选择')
  const { id } = addOnce(appointments.records, {
    userId,
    requestId: readText(body.requestId),
    clientName: readWords(body.clientName, '客户姓名', 30),
    startAt: start.toISOString(),
    service,
    channel,
    note: readText(body.note) || undefined,
    status: 'pending',
  })
  return c.json(success({ id }))
})

routes.put('/practitioner/appointments/:id', async (c) => {
  const appointment = needOwn(appointments.records, needUser(c).id, c.req.param('id'), '预约')
  const { status, note } = await readBody(c)
  if (status !== 'confirmed' && status !== 'done') throw new Refusal('预约状态无效')
  if (status === 'confirmed' && isOver(appointment)) throw new Refusal('这个预约已经结束')
  appointment.status = status
  appointment.note = readText(note) || appointment.note
  return c.json(success())
})
