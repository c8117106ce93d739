import { formatCount } from '@/core/format'
import { isRecord } from '@/core/server/isRecord'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, getJsonSilent, postJsonSilent } from '@/core/server/requestClient'

/** Something that the server recommends beside what a page shows. */
export interface RecommendItem {
  id: string
  cover: string
  title: string
  subtitle?: string
  price?: number
  tag?: string
  href: string
  /** The answer that it came with; the server learns from what happens to it. */
  recommendId: string
  /** "COURSE", "PRODUCT", "CIRCLE", "VIDEO", "CLASSIC" or anything else for an article. */
  itemType: string
  position: number
}

interface RawItem {
  id: string
  type: string
  cover: string
  title: string
  excerpt: string
  metadata: Record<string, unknown>
  reason: string
  tags: string[]
}

/** The first that is a number tells how popular it is. */
const countTexts: [name: string, describe: (count: string) => string][] = [
  ['studentCount', (count) => `${count}人在学`],
  ['salesCount', (count) => `已售${count}`],
  ['memberCount', (count) => `${count}名成员`],
  ['viewCount', (count) => `${count}次浏览`],
]

const links: Partial<Record<string, (id: string) => string>> = {
  COURSE: (id) => path`/courses/${id}`,
  PRODUCT: (id) => path`/mall/product/${id}`,
  CIRCLE: (id) => path`/circles/${id}`,
  VIDEO: (id) => path`/video/${id}`,
  CLASSIC: (id) => path`/classics/${id}`,
}

function toRecommendItem(raw: Partial<RawItem>, position: number, recommendId: string): RecommendItem {
  const { id = '', type = '', excerpt, reason, tags } = raw
  const metadata = isRecord(raw.metadata) ? raw.metadata : {}
  const count = countTexts.find(([name]) => typeof metadata[name] === 'number')
  const { price } = metadata
  const toLink = links[type] ?? ((article) => path`/articles/${article}`)
  return {
    id: String(id),
    cover: raw.cover || '',
    title: raw.title ?? '',
    subtitle: count ? count[1](formatCount(metadata[count[0]] as number)) : excerpt,
    price: typeof price === 'number' && price > 0 ? price : undefined,
    tag: reason || tags?.[0],
    href: toLink(String(id)),
    recommendId,
    itemType: type,
    position,
  }
}

function readAnswer(answer: unknown, isWanted = (_: Partial<RawItem>) => true): RecommendItem[] {
  const { recommendId } = Object(answer) as { recommendId?: unknown }
  return listIn<RawItem>(Object(answer).items)
    .filter(isWanted)
    .map((raw, position) =>
      toRecommendItem(raw, position, typeof recommendId === 'string' ? recommendId : ''),
    )
    .filter(({ title }) => title)
}

export const recommendApi = {
  /** Never rejects: a page can do without. */
  async getForScene(scene: string, contentId?: string, pageSize = 6): Promise<RecommendItem[]> {
    try {
      const shown = contentId ? path`&contentId=${contentId}` : ''
      return readAnswer(await getJsonSilent(path`/recommend/${scene}?pageSize=${pageSize}` + shown))
    } catch {
      return []
    }
  },

  /** Courses and goods of a city. */
  async getSameCity(city: string): Promise<RecommendItem[]> {
    const answer = await getJson(path`/recommend/same_city?city=${city}&pageSize=20`)
    return readAnswer(answer, ({ type }) => type === 'COURSE' || type === 'PRODUCT').filter(({ id }) => id)
  },

  /** Tells the server what was shown or opened. Nobody waits for it. */
  log(action: 'IMPRESSION' | 'CLICK', items: RecommendItem[]): void {
    const known = items.filter(({ recommendId, itemType }) => recommendId && itemType)
    for (const recommendId of new Set(known.map((item) => item.recommendId))) {
      const interactions = known
        .filter((item) => item.recommendId === recommendId)
        .map(({ id, itemType, position }) => ({ itemId: id, itemType, position, action }))
      postJsonSilent('/recommend/log', { recommendId, interactions }).catch(() => {})
    }
  },
}
