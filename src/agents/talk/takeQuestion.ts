import { currentPagePath, useAmendAddress } from '@/core/navigation/navigation'
import { toQuery } from '@/core/server/path'
import { usePageQuery } from '@/platform/pageStack/hooks'

/** Hands on the question that a link has brought. It leaves the address, or a reload would offer it again, to be paid twice. */
export function takeQuestion(offer: (question: string) => void): void {
  const { q, ...query } = usePageQuery()
  if (!q) return
  offer(q)
  useAmendAddress()(`${currentPagePath().split('?')[0]}?${toQuery(query)}`)
}
