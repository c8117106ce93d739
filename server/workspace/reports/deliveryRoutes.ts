import { randomBytes } from 'node:crypto'
import { helpFirst } from '@server/ai/helpFirst'
import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { toBeijingDate } from '@server/base/beijingTime'
import { notify } from '@server/base/notify'
import { readBody, readText, readWords } from '@server/base/readBody'
import { grantRight } from '@server/base/rights'
import { isShadow } from '@server/payments/apple/buyers'
import { readBrand } from '@server/workspace/practitioner/brands'
import { needPro } from '@server/workspace/practitioner/pro'
import { Hono } from 'hono'
import { isRecord } from '@/core/server/isRecord'
import { conflicts, questionsUsedUp, type SharedReport } from '@/workspace/reports/report'
import { answerClient } from './answers'
import { change, type KeptReport, needOwnReport, reports } from './reports'

const questionsADay = 8
const includedVoiceMinutes = 15

export const routes = new Hono()

routes.post('/practitioner/reports/:id/share', async (c) => {
  const { updatedAt } = await readBody(c)
  const report = needOwnReport(c.req.param('id'), needUser(c).id)
  needPro(report.userId, '交付链接')
  // Sent again after a lost answer, it gets the link that it has made.
  if (updatedAt !== (report.shareToken ? report.inner.sharedVersion : report.updatedAt))
    throw new Refusal(`${conflicts.moved}，请重新加载`, 409, 409)
  if (!report.shareToken) {
    report.inner.sharedVersion = report.updatedAt
    change(report, {
      status: 'delivered',
      shareToken: randomBytes(24).toString('base64url'),
      sharedAt: new Date().toISOString(),
      deliverySnapshot: { version: (report.deliverySnapshot?.version ?? 0) + 1 },
    })
  }
  return c.json(success({ shareToken: report.shareToken, sharedAt: report.sharedAt }))
})

routes.delete('/practitioner/reports/:id/share', async (c) => {
  const { shareToken } = await readBody(c)
  const report = needOwnReport(c.req.param('id'), needUser(c).id)
  if (report.shareToken) {
    if (shareToken !== report.shareToken) throw new Refusal(`${conflicts.relinked}，请重新加载`, 409, 409)
    delete report.deliverySnapshot?.recipientRequest
    change(report, { status: 'final', shareToken: undefined, sharedAt: undefined })
  } else if (report.inner.revokedVersion !== report.updatedAt)
    // The answer brings the newest version, which must not pass for that of a text the caller has never seen.
    throw new Refusal(`${conflicts.relinked}，请重新加载`, 409, 409)
  report.inner.revokedVersion = report.updatedAt
  return c.json(
    success({ shareToken: null, sharedAt: null, status: report.status, updatedAt: report.updatedAt }),
  )
})

/** The token is all that a client has. What a test purchase has made opens on the test address alone. */
function needShared(token: string, isOfTest = false): KeptReport {
  const report = reports.records.find((one) => one.shareToken === token && isShadow(one.userId) === isOfTest)
  if (!report) throw new Refusal('报告不存在或已被撤回', 404, 404)
  return report
}

function describeShared(report: KeptReport): SharedReport {
  const { title, typeLabel, clientName, clientBirth, paipan, chapters, sharedAt } = report
  return {
    ...{ title, typeLabel, clientName, clientBirth, sharedAt },
    paipan: paipan && { toolLabel: paipan.toolLabel, summary: paipan.summary },
    chapters: chapters.map(({ key, title, body, ai }) => ({ key, title, body, ai })),
    brand: readBrand(report.userId),
    voiceReportId: report.id,
    voiceRecipientRequired: !report.inner.recipientId,
  }
}

routes.get('/practitioner/reports/shared/:token', (c) =>
  c.json(success(describeShared(needShared(c.req.param('token'))))),
)

routes.get('/apple-iap/sandbox/practitioner/reports/shared/:token', (c) => {
  const result = describeShared(needShared(c.req.param('token'), true))
  return c.json(success({ environment: 'Sandbox', ledgerScope: 'SANDBOX', testOnly: true, result }))
})

routes.use(
  '/practitioner/reports/shared/:token/ask',
  helpFirst('question', (answer) => ({ answer })),
)
routes.post('/practitioner/reports/shared/:token/ask', async (c) => {
  const body = await readBody(c)
  const report = needShared(c.req.param('token'))
  const question = readWords(body.question, '问题', 300)
  const day = toBeijingDate()
  const count = report.inner.questions?.day === day ? report.inner.questions.count : 0
  if (count >= questionsADay) throw new Refusal(`${questionsUsedUp}，明天再来吧`, 429, 429)
  report.inner.questions = { day, count: count + 1 }

  const history = Array.isArray(body.history) ? body.history.filter(isRecord) : []
  const before = readText(history.findLast(({ role }) => role === 'user')?.content)
  return c.json(
    success({
      answer: answerClient(report, readBrand(report.userId), question, before),
      remaining: questionsADay - count - 1,
    }),
  )
})

routes.post('/practitioner/reports/shared/:token/recipient-request', (c) => {
  const { id: actorId, nickname } = needUser(c)
  const report = needShared(c.req.param('token'), isShadow(actorId))
  const { userId, inner, deliverySnapshot } = report
  if (actorId === userId) throw new Refusal('这是你出具的报告，请由客户用自己的账号申请')
  if (inner.recipientId && inner.recipientId !== actorId)
    throw new Refusal('这份报告已关联其他账号，请联系老师')
  if (!inner.recipientId && deliverySnapshot && deliverySnapshot.recipientRequest?.actorId !== actorId) {
    deliverySnapshot.recipientRequest = { id: crypto.randomUUID(), actorId, nickname }
    notify(userId, {
      type: 'SYSTEM',
      title: '客户申请关联报告',
      content: `${nickname}想把「${report.title}」关联到自己的账号，请核对后确认。`,
      targetType: 'CLIENT_REPORT',
      targetId: report.id,
      fromUserId: actorId,
    })
  }
  return c.json(success())
})

routes.post('/practitioner/reports/:id/recipient-confirm', async (c) => {
  const { requestId, expectedRecipientId, reportVersion } = await readBody(c)
  const report = needOwnReport(c.req.param('id'), needUser(c).id)
  const { id, inner, deliverySnapshot } = report
  if (inner.recipientId && inner.recipientId === expectedRecipientId) return c.json(success())
  const request = deliverySnapshot?.recipientRequest
  if (
    !request ||
    request.id !== requestId ||
    request.actorId !== expectedRecipientId ||
    deliverySnapshot.version !== reportVersion
  )
    throw new Refusal('关联申请已有变化，请重新核对', 409, 409)

  inner.recipientId = request.actorId
  delete deliverySnapshot.recipientRequest
  const minutes = { kind: 'VOICE_MINUTES', targetId: id, quantity: includedVoiceMinutes }
  grantRight({ ...minutes, userId: request.actorId, refId: `client-report:${id}` })
  notify(request.actorId, {
    type: 'ENTITLEMENT',
    title: '报告已关联到你的账号',
    content: `「${report.title}」附有 ${includedVoiceMinutes} 分钟语音解读。`,
    targetType: 'SHARED_REPORT',
    targetId: report.shareToken,
  })
  return c.json(success())
})
