import { getAccountReference } from '@/core/purchaseIdentity/identities'
import { readStorage, writeStorage } from '@/platform/storage'

/** A chart that was never saved comes as a draft each time. Whoever has paid for it once is led to its record. */
const key = 'vexo:bought-report-drafts'

const readAll = () => readStorage<Partial<Record<string, string>>>(key, {})
const nameDraft = (draft: object) => `${getAccountReference()}:${JSON.stringify(draft)}`

export const findBoughtRecord = (draft: object) => readAll()[nameDraft(draft)]

export function noteBoughtRecord(draft: object, recordId: string): void {
  writeStorage(key, { ...readAll(), [nameDraft(draft)]: recordId })
}
