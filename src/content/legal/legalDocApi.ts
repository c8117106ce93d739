import { path } from '@/core/server/path'
import { getJson } from '@/core/server/requestClient'
import { type LegalSection, type LegalText, parseLegalText } from './legalText'

export interface ServerLegalDocument {
  title?: string
  version?: string
  publishedAt?: string | null
  content?: LegalText
}

export interface LegalDocument {
  type: string
  title: string
  version: string
  /** Such as "2026-01-01"; empty when the server names none. */
  effectiveDate: string
  updatedAt?: string
  sections: LegalSection[]
}

/** What the server publishes, and its name there. */
export const legalDocTypes = new Map([
  ['user-agreement', 'agreement'],
  ['privacy-policy', 'privacy'],
  ['community', 'community'],
  ['sop_offline', 'sop_offline'],
])

function toLegalDocument(type: string, published: ServerLegalDocument): LegalDocument {
  const effectiveDate = String(published.publishedAt ?? '').slice(0, 10)
  return {
    type,
    title: published.title ?? '',
    version: published.version ?? '',
    effectiveDate,
    updatedAt: effectiveDate || undefined,
    sections: parseLegalText(published.content),
  }
}

export const legalDocApi = {
  /** Null for what has not been published. */
  async getDoc(type: string): Promise<LegalDocument | null> {
    if (type === 'child-privacy') return (await import('./childPrivacyStatement')).childPrivacyStatement
    const serverType = legalDocTypes.get(type)
    if (!serverType) return null
    const published = await getJson<ServerLegalDocument | null>(path`/system/legal/${serverType}`)
    return published?.content ? toLegalDocument(type, published) : null
  },

  /** The server keeps no record of who has read what: consent is given where one signs in. */
  confirm: async (_type: string) => ({ success: true, persisted: false }),
}

/** What stands under a document's title. */
export const listDocumentFacts = ({ version, effectiveDate }: LegalDocument) => [
  `版本 ${version}`,
  effectiveDate && `${effectiveDate} 生效`,
]
