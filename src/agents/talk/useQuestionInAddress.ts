import { useAmendAddress } from '@/core/navigation/navigation'
import { toQuery } from '@/core/server/path'

/**
 * Signing in opens a page anew, so a visitor's question waits in its address. Once it is asked it has to leave there:
 * a reload would offer it again, to be paid twice.
 */
export function useQuestionInAddress(page: string, query: Record<string, string | undefined>) {
  const amendAddress = useAmendAddress()
  return (question: string) => amendAddress(`${page}?${toQuery({ ...query, q: question || undefined })}`)
}
