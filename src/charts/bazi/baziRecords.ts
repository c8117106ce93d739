import { formatDateTime, twoDigits } from '@/core/format'
import { listIn } from '@/core/server/listIn'
import { getJson } from '@/core/server/requestClient'

/** One of the person's bazi charts on the server, to be picked. */
export interface BaziRecordOption {
  id: string
  name: string
  /** May be empty. */
  birth: string
  createdAt: string
}

type ServerRecord = Record<'id' | 'clientName' | 'clientBirth' | 'createdAt', string>

/** The newest fifty. */
export async function myBaziRecords(): Promise<BaziRecordOption[]> {
  const answer = await getJson('/paipan/bazi?page=1&pageSize=50')
  return listIn<ServerRecord>(answer, 'records').map(({ id, clientName, clientBirth, createdAt = '' }) => ({
    id: String(id),
    name: clientName?.trim() || '未命名命主',
    birth: formatClientBirth(clientBirth),
    createdAt,
  }))
}

/** "1990-05-03 08:05" for the server's "1990-5-3 8:05|北京"; empty for what is no date. */
export function formatClientBirth(text?: string | null): string {
  const birth = (text ?? '').split('|')[0].trim()
  const parts = /^(\d{4})-(\d{1,2})-(\d{1,2})(?:[ T](\d{1,2})(?::(\d{1,2}))?)?/.exec(birth)
  if (!parts) return /\d{4}/.test(birth) ? formatDateTime(birth) : ''
  const [month, day, hour, minute] = parts.slice(2).map((part) => twoDigits(Number(part ?? 0)))
  const date = `${parts[1]}-${month}-${day}`
  return parts[4] ? `${date} ${hour}:${minute}` : date
}
