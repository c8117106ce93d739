import { path } from '@/core/server/path'
import { getJson, postJson } from '@/core/server/requestClient'
import { type Sent, toNumber } from '@/core/server/sent'
import type { CircleAnnualReport, CircleRenewQuote } from './renewal'

export const fetchRenewQuote = (id: string) =>
  getJson<CircleRenewQuote | null>(path`/circles/${id}/renew/quote`)

export async function fetchAnnualReport(id: string): Promise<CircleAnnualReport> {
  const raw = await getJson<Sent<CircleAnnualReport> | null>(path`/circles/${id}/annual-report`)
  return {
    joinedDays: toNumber(raw?.joinedDays),
    posts: toNumber(raw?.posts),
    questions: toNumber(raw?.questions),
    liveCount: toNumber(raw?.liveCount),
    likesReceived: toNumber(raw?.likesReceived),
    earningsRmb: raw?.earningsRmb ?? undefined,
  }
}

export async function createRenewalOrder(id: string, method: string, years: number) {
  const body = { payMethod: method === 'alipay' ? 'ALIPAY' : 'WECHAT', years: years > 1 ? years : undefined }
  const answer = await postJson<Sent<{ orderId: string; priceYuan: number; message: string }> | null>(
    path`/circles/${id}/renew`,
    body,
  )
  if (!answer?.orderId) throw new Error(answer?.message || '下单失败，请重试')
  return { orderId: answer.orderId, priceYuan: answer.priceYuan }
}
