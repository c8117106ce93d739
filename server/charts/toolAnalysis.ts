import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readText } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { Hono } from 'hono'
import { findFirstHelp } from '@/content/chat/firstHelp'
import { findChart } from './paipan'

interface Analysis {
  userId: string
  toolId: string
  paipanRecordId?: string
  analysisContent: string
  createdAt: string
}

const analyses = keep((): Analysis[] => [])

export const routes = new Hono()

routes.post('/tools/:toolId/analyze', async (c) => {
  const { input, result, paipanRecordId } = await readBody(c)
  const question = readText(Object(input).question)
  const help = findFirstHelp(question)
  if (help) return c.json(success({ analysisContent: help }))

  const user = needUser(c)
  const toolId = c.req.param('toolId')
  const { analysts } = await import('./qimenReading/analysts')
  if (!Object.hasOwn(analysts, toolId)) throw new Refusal('该工具暂不支持AI解析', 404, 404)
  const record = paipanRecordId ? await findChart(c, paipanRecordId) : undefined
  const analysisContent = analysts[toolId](result, question)
  analyses.records.push({
    userId: user.id,
    toolId,
    paipanRecordId: record?.id,
    analysisContent,
    createdAt: new Date().toISOString(),
  })
  return c.json(success({ analysisContent }))
})

addPersonalData('profile', 'chartAnalyses', ownRecords(analyses))
