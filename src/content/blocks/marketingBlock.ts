import { isRecord } from '@/core/server/isRecord'
import { listIn } from '@/core/server/listIn'
import { getJsonSilent } from '@/core/server/requestClient'

/** A part of a page that the server arranges. */
export interface MarketingBlock {
  id: string | number
  /** "banner", "notice", "richtext", "kingkong", "rail" or "bigCard"; others are not drawn. */
  type: string
  title?: string
  config: Record<string, unknown>
  sortOrder: number
}

export interface MarketingPage {
  id: string | number | null
  route: string
  name?: string
  blocks: MarketingBlock[]
  /** There was no answer. */
  hasFailed?: true
}

function toBlock(raw: Partial<MarketingBlock>, index: number): MarketingBlock {
  return {
    id: raw.id ?? String(index),
    type: String(raw.type ?? '').trim(),
    title: raw.title || undefined,
    config: isRecord(raw.config) ? raw.config : {},
    sortOrder: Number(raw.sortOrder) || index,
  }
}

export const toBlocks = (records: unknown[]): MarketingBlock[] =>
  records
    .filter(isRecord)
    .map(toBlock)
    .filter(({ type }) => type)
    .sort((one, other) => one.sortOrder - other.sortOrder)

/** Never rejects: a page without an answer has no blocks. */
export async function fetchMarketingPage(route: string): Promise<MarketingPage> {
  try {
    const answer = await getJsonSilent<Partial<MarketingPage>>(
      `/marketing/pages/by-route?route=${encodeURIComponent(route)}`,
    )
    return { id: answer.id ?? null, route, name: answer.name, blocks: toBlocks(listIn(answer, 'components')) }
  } catch {
    return { id: null, route, blocks: [], hasFailed: true }
  }
}

type Config = Record<string, unknown>

/** Configuration is written by hand: what should be a text and is none counts as empty. */
export const readText = (config: Config, ...fields: string[]): string =>
  fields
    .map((field) => config[field])
    .find((value): value is string => typeof value === 'string' && Boolean(value)) ?? ''

const readRecords = (value: unknown): Config[] => (Array.isArray(value) ? value.filter(isRecord) : [])

type IsVisible = (link: string) => boolean

/** What of a block is shown, when some of its links lead to what is closed. */
export function listBlockItems({ type, config }: MarketingBlock, isVisible: IsVisible): Config[] {
  const slides = type === 'banner'
  const items = readRecords(slides ? config.images : config.items)
  if (items.length || !slides) return items.filter((item) => isVisible(readText(item, 'link')))
  return readText(config, 'image', 'cover') ? [config] : []
}

export function isBlockVisible(block: MarketingBlock, isVisible: IsVisible): boolean {
  const { type, config } = block
  if (!isVisible(readText(config, 'link')) || !isVisible(readText(config, 'moreLink'))) return false
  return !['banner', 'kingkong', 'rail'].includes(type) || listBlockItems(block, isVisible).length > 0
}
