import { circleApi } from '@/circles/browse/circleApi'
import type { KnowledgeShowcase } from '@/circles/browse/shelves'
import { toList } from '@/core/server/sent'

export async function fetchUniverse(circleId: string): Promise<KnowledgeShowcase> {
  const answer = await circleApi.fetchKnowledgeShowcase(circleId)
  return { nodes: toList(answer?.nodes).slice(0, 40), links: toList(answer?.links).slice(0, 80) }
}

/** The names at the other end of a point's first five links. */
export const listRelatedNames = ({ nodes, links }: KnowledgeShowcase, id: string): string[] =>
  links
    .filter(({ source, target }) => source === id || target === id)
    .slice(0, 5)
    .flatMap(
      ({ source, target }) => nodes.find((node) => node.id === (source === id ? target : source))?.name || [],
    )
