import { navigate } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'

/** Opens the complaint form for a service, and for the one thing that it is about. */
export function openComplaintFeedback(source: string, reference = ''): void {
  const about = reference ? path`&reference=${reference.slice(0, 80)}` : ''
  navigate(path`/feedback?type=complaint&source=${source.slice(0, 30)}` + about)
}
