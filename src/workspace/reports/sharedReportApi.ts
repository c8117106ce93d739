import { apiBasePath, apiOrigin } from '@/core/config/buildSettings'
import { buildSharedReportPath } from '@/core/purchaseIdentity/identities'
import { RequestError, toEnvelope } from '@/core/server/apiAnswer'
import { needRecord, needResult } from '@/core/server/recordReader'
import { sendRequest } from '@/platform/http'
import { toBrand } from '@/workspace/practitioner/practitioner'
import { type SharedReport, toReportText } from './report'

export interface AskedMessage {
  role: 'user' | 'assistant'
  content: string
}

/**
 * A client's calls carry nothing of the app's: no header and no session. Resolves null when the report has been
 * withdrawn. Without an answer, the error has no message.
 */
async function callAsClient<Data>(address: string, body?: object): Promise<Data | null> {
  const url = apiOrigin + apiBasePath + address
  const post = body && { method: 'POST', headers: { 'Content-Type': 'application/json' }, body }
  const answer = await sendRequest({ url, ...post }).catch((cause) => {
    throw new RequestError('', 0, undefined, { cause })
  })
  if (answer.status === 404 || answer.status === 410) return null
  const { message, data, code } = toEnvelope(answer.data)
  if (answer.status === 200 && data) return needResult(data) as Data
  throw new RequestError(
    (code !== 200 && typeof message === 'string' && message) || '暂时没能回答，请稍后再试',
    answer.status,
    code,
  )
}

function openSandboxEnvelope(envelope: unknown): SharedReport {
  const { environment, ledgerScope, testOnly, result } = Object(envelope)
  if (environment !== 'Sandbox' || ledgerScope !== 'SANDBOX' || testOnly !== true || !result)
    throw new Error('无法确认沙盒分享报告')
  return result
}

export const sharedReportApi = {
  async loadSharedReport(token: string, isSandbox: boolean): Promise<SharedReport | null> {
    const data = await callAsClient<SharedReport>(buildSharedReportPath(token, isSandbox))
    if (!data) return null
    const report = isSandbox ? openSandboxEnvelope(data) : data
    return { ...report, ...toReportText(needRecord(report)), brand: toBrand(report.brand) }
  },

  askSharedReport: (token: string, question: string, history: AskedMessage[]) =>
    callAsClient<{ answer: string; remaining?: number | null }>(
      `${buildSharedReportPath(token, false)}/ask`,
      {
        question,
        history,
      },
    ),
}
