import { needUser, practitionerId, readerId } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { judgeGuess } from '@server/base/guesses'
import { addPersonalData } from '@server/base/personalData'
import { readBody, readText } from '@server/base/readBody'
import { daysAgo, keep } from '@server/base/records'
import { type Context, Hono } from 'hono'
import type { VoiceDevice } from '@/agents/voice/device'
import { sessions } from './sessions'
import { nameTopic, readContext } from './topics'

interface Device extends VoiceDevice {
  ownerId?: string
  /** What it announces while it has no owner. */
  activationCode: string
  /** What stands on its package. */
  bindCode: string
  transfer?: { transferCode: string; expiresAt: string }
  handoff?: { displayTopic: string; expiresAt: string }
}

const device = (
  number: number,
  serialHint: string,
  activationCode: string,
  rest?: Partial<Device>,
): Device => ({
  ...{ id: `device-${number}`, serialHint, activationCode, bindCode: `YZ-2026-${serialHint}` },
  ...{ status: rest?.ownerId ? 'bound' : 'unbound', voiceReady: true, terminal: {} },
  ...rest,
})

const devices = keep((): Device[] => [
  device(1, '7K4M', '305718', {
    ownerId: readerId,
    terminal: { lastSeenAt: daysAgo(0.02), firmwareVersion: '2.4.1' },
  }),
  device(2, '2Q9D', '640283', {
    ownerId: practitionerId,
    terminal: { lastSeenAt: daysAgo(3), firmwareVersion: '2.3.0', identityMismatch: true },
  }),
  device(3, '8C1X', '917356', {
    ownerId: practitionerId,
    status: 'disabled',
    disabledReason: '已申请挂失',
    voiceReady: false,
  }),
  device(4, '5T6B', '482916'),
  device(5, '3H8R', '173054', { voiceReady: false }),
])

const inHours = (hours: number) => daysAgo(-hours / 24)
const isOver = (until?: { expiresAt: string }) => until && Date.parse(until.expiresAt) <= Date.now()

/** With all that has expired taken back. */
function listDevices(): Device[] {
  for (const one of devices.records) {
    if (isOver(one.transfer)) Object.assign(one, { status: 'bound', transfer: undefined })
    if (isOver(one.handoff)) one.handoff = undefined
  }
  return devices.records
}

const listOwnDevices = (userId: string) => listDevices().filter(({ ownerId }) => ownerId === userId)

function needDevice(c: Context, ...statuses: string[]): Device {
  const { id: userId } = needUser(c)
  const found = listDevices().find(({ id, ownerId }) => id === c.req.param('id') && ownerId === userId)
  if (!found) throw new Refusal('设备不存在或不属于你', 404, 404)
  if (statuses.length && !statuses.includes(found.status)) throw new Refusal('设备状态已变化，请刷新后再试')
  return found
}

/** Nothing of the former owner stays with a device, and nothing of the device with them. */
function handOver(given: Device, ownerId?: string): void {
  Object.assign(given, {
    ownerId,
    status: ownerId ? 'bound' : 'unbound',
    transfer: undefined,
    handoff: undefined,
  })
  sessions.records = sessions.records.filter(({ deviceId }) => deviceId !== given.id)
}

const describeDevice = ({ id, status, serialHint, voiceReady, disabledReason, terminal }: Device) =>
  ({ id, status, serialHint, voiceReady, disabledReason, terminal }) satisfies VoiceDevice

const describeHandoff = ({ id, handoff }: Device) =>
  handoff && { deviceId: id, displayTopic: handoff.displayTopic }

export const routes = new Hono()

routes.get('/voice/devices', (c) => c.json(success(listOwnDevices(needUser(c).id).map(describeDevice))))

for (const [way, field, name] of [
  ['activate', 'activationCode', '激活码'],
  ['bind', 'bindCode', '绑定码'],
] as const)
  routes.post(`/voice/devices/${way}`, async (c) => {
    const { id: userId } = needUser(c)
    const code = readText((await readBody(c))[field]).toUpperCase()
    const found = listDevices().find((one) => one[field] === code)
    judgeGuess(`device ${userId}`, found, new Refusal(`${name}不正确，请核对后再试`))
    if (!found.ownerId) handOver(found, userId)
    if (found.ownerId !== userId) throw new Refusal('这台设备已被他人绑定')
    return c.json(success())
  })

routes.post('/voice/devices/transfer/accept', async (c) => {
  const { id: userId } = needUser(c)
  const code = readText((await readBody(c)).transferCode).toUpperCase()
  const found = listDevices().find(({ transfer }) => transfer?.transferCode === code)
  judgeGuess(`device ${userId}`, found, new Refusal('转赠码不正确或已失效'))
  if (found.ownerId === userId) throw new Refusal('不能接收自己转赠的设备')
  handOver(found, userId)
  return c.json(success())
})

routes.post('/voice/devices/:id/transfer', (c) => {
  const transferCode = `ZZ${crypto.randomUUID().slice(8, 18).toUpperCase()}`
  const transfer = { transferCode, expiresAt: inHours(24) }
  Object.assign(needDevice(c, 'bound'), { status: 'transfer_pending', transfer })
  return c.json(success(transfer))
})

routes.post('/voice/devices/:id/transfer/cancel', (c) => {
  Object.assign(needDevice(c, 'transfer_pending'), { status: 'bound', transfer: undefined })
  return c.json(success())
})

routes.post('/voice/devices/:id/unbind', (c) => {
  handOver(needDevice(c, 'bound'))
  return c.json(success())
})

routes.post('/voice/devices/:id/terminal-reset', (c) => {
  needDevice(c, 'bound').terminal.identityMismatch = false
  return c.json(success())
})

routes.get('/voice/devices/:id/handoff', (c) => c.json(success(describeHandoff(needDevice(c)))))

routes.put('/voice/devices/:id/handoff', async (c) => {
  const { id: userId } = needUser(c)
  const displayTopic = await nameTopic(readContext(await readBody(c)), userId)
  const found = needDevice(c, 'bound', 'transfer_pending')
  found.handoff = { displayTopic, expiresAt: inHours(2) }
  return c.json(success(describeHandoff(found)))
})

routes.delete('/voice/devices/:id/handoff', (c) => {
  needDevice(c).handoff = undefined
  return c.json(success())
})

addPersonalData('profile', 'voiceDevices', {
  read: (userId) => listOwnDevices(userId).map(describeDevice),
  erase(userId) {
    for (const one of listOwnDevices(userId)) handOver(one)
  },
})
