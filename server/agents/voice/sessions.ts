import { currentUser, merchantId, needUser, readerId } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readText } from '@server/base/readBody'
import { daysAgo, keep } from '@server/base/records'
import { type Context, Hono } from 'hono'
import { satisfactions, type VoiceSession, type VoiceSessionStart } from '@/agents/voice/voiceSession'
import { chargeMinutes, countTalkable, sessionMaxSeconds } from './minutes'
import { nameTopic, readContext } from './topics'

interface Session extends VoiceSession {
  userId: string
  contextId: string
  clientRequestId?: string
  deviceId?: string
  /** When the person last said something, in milliseconds. */
  heardAt: number
  topic?: string
  error?: VoiceSessionStart['error']
  satisfaction?: string
}

const idleTimeoutSeconds = 60
/** How long after the idle time the app may still hang up by itself. */
const graceSeconds = 15

/** Whose sessions are simulated, and cost nothing. */
const isTester = (userId?: string) => userId === merchantId

const past = (days: number, scene: string, usedSeconds: number | null, rest?: Partial<Session>): Session => ({
  ...{ id: `voice-${days}`, userId: readerId, scene, contextId: '', usedSeconds, heardAt: 0 },
  ...{ status: 'ended', usageState: 'vendor', isMock: false, startedAt: daysAgo(days) },
  ...rest,
})

/** The oldest first. */
export const sessions = keep((): Session[] => [
  past(19.2, 'plaza', 48),
  past(12.4, 'course_assistant', null, { usageState: 'unknown' }),
  past(8.1, 'report_dialogue', 412),
  past(5.3, 'circle_assistant', null, { status: 'failed', usageState: 'none' }),
  past(2.1, 'device', 185, { deviceId: 'device-1' }),
  past(1.2, 'classic_companion', 75),
])

const describeSession = ({
  id,
  scene,
  status,
  isMock,
  endReason,
  usageState,
  startedAt,
  usedSeconds,
}: Session) =>
  ({ id, scene, status, isMock, endReason, usageState, startedAt, usedSeconds }) satisfies VoiceSession

/** When its longest time is over, or what its owner can pay for. */
function findLimit({ userId, contextId, isMock, startedAt }: Session): number {
  const paidSeconds = isMock ? Infinity : countTalkable(userId, contextId) * 60
  return Date.parse(startedAt) + Math.min(sessionMaxSeconds, paidSeconds) * 1000
}

/** Counts a session once: by our clock, whatever the app has estimated, and never beyond its idle time or its limit. */
function end(session: Session, endReason: string, usageState = 'vendor'): void {
  if (session.status !== 'active') return
  const { id, userId, contextId, isMock, heardAt, startedAt } = session
  const endedAt = Math.min(Date.now(), heardAt + idleTimeoutSeconds * 1000, findLimit(session))
  const usedSeconds = Math.floor((endedAt - Date.parse(startedAt)) / 1000)
  Object.assign(session, {
    status: 'ended',
    endReason,
    usedSeconds,
    usageState: isMock ? 'mock' : usageState,
  })
  if (!isMock) chargeMinutes(userId, contextId, Math.ceil(usedSeconds / 60), id)
}

/** Those whose time is used up, and those of a phone that went away without hanging up. */
export function endOverdueSessions(): void {
  const heardBefore = Date.now() - (idleTimeoutSeconds + graceSeconds) * 1000
  for (const session of sessions.records.filter(({ status }) => status === 'active'))
    if (session.heardAt < heardBefore) end(session, 'idle_timeout', 'estimated')
    else if (findLimit(session) <= Date.now()) end(session, 'time_used_up')
}

const listOwn = (userId: string) => sessions.records.filter((session) => session.userId === userId)

function needSession(c: Context): Session {
  const session = listOwn(needUser(c).id).find(({ id }) => id === c.req.param('id'))
  if (!session) throw new Refusal('语音会话不存在', 404, 404)
  return session
}

type Opening = Pick<Session, 'topic' | 'error'>

function open(
  userId: string,
  given: Pick<Session, 'scene' | 'contextId' | 'clientRequestId'> & Opening,
): Session {
  const isMock = isTester(userId)
  // One talk at a time: the one that a reload has left behind does not run on beside the new one.
  if (!given.error) for (const other of listOwn(userId)) end(other, 'replaced', 'estimated')
  const lacksMinutes = !isMock && !countTalkable(userId, given.contextId)
  const error =
    given.error ??
    (lacksMinutes ? { message: '语音额度不足，购买分钟套餐后可以接着聊', retryable: true } : undefined)
  const session: Session = {
    ...given,
    ...{ id: crypto.randomUUID(), userId, isMock, error, usedSeconds: null },
    ...{ startedAt: daysAgo(0), heardAt: Date.now() },
    ...(error ? { status: 'failed', usageState: 'none' } : { status: 'active', usageState: 'pending' }),
  }
  sessions.records.push(session)
  return session
}

export const routes = new Hono()

routes.get('/voice/capabilities', (c) =>
  c.json(success({ available: true, isMock: isTester(currentUser(c)?.id), scenes: {} })),
)

routes.post('/voice/sessions', async (c) => {
  const { id: userId } = needUser(c)
  const body = await readBody(c)
  const context = readContext(body)
  const clientRequestId = readText(body.clientRequestId)
  if (!clientRequestId) throw new Refusal('缺少请求编号')
  const opening = await nameTopic(context, userId).then(
    (topic): Opening => ({ topic }),
    (failure): Opening => {
      if (!(failure instanceof Refusal)) throw failure
      return { error: { message: failure.message, retryable: false } }
    },
  )
  const session =
    listOwn(userId).find((known) => known.clientRequestId === clientRequestId) ??
    open(userId, { ...context, ...opening, clientRequestId })
  const answer: VoiceSessionStart = {
    available: true,
    session: describeSession(session),
    context: { topic: session.topic },
    error: session.error,
    policy: { idleTimeoutSeconds },
  }
  return c.json(success(answer))
})

routes.post('/voice/sessions/:id/input', (c) => {
  const session = needSession(c)
  if (session.status !== 'active') throw new Refusal('本次通话已结束')
  session.heardAt = Date.now()
  return c.json(success())
})

routes.post('/voice/sessions/:id/end', async (c) => {
  const session = needSession(c)
  end(session, readText((await readBody(c)).reason) || 'user_hangup')
  return c.json(success({ session: describeSession(session) }))
})

routes.post('/voice/sessions/:id/feedback', async (c) => {
  const session = needSession(c)
  const satisfaction = readText((await readBody(c)).satisfaction)
  if (!Object.hasOwn(satisfactions, satisfaction)) throw new Refusal('请选择一种评价')
  session.satisfaction = satisfaction
  return c.json(success())
})

routes.get('/voice/sessions', (c) => {
  const { items, ...pagination } = cutPage(c, listOwn(needUser(c).id).reverse())
  return c.json({ ...success(items.map(describeSession)), pagination })
})

addPersonalData('learning', 'voiceSessions', ownRecords(sessions))
