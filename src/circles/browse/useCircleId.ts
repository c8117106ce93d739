import { usePageQuery } from '@/platform/pageStack/hooks'

/** The circle that the page's address names, under either name; empty when it names none. */
export function useCircleId(): string {
  const { id, circleId } = usePageQuery()
  return id || circleId || ''
}
