import { formatDateTime } from '@/core/format'

export interface TimelineStep {
  status: string
  title: string
  description?: string
  time: string
  isCurrent: boolean
}

export type Step = [status: string, title: string, description?: string]

/** The oldest first. The server knows two times: when it was asked, and when it last changed. */
export function makeTimeline(
  { createdAt, updatedAt }: { createdAt?: string; updatedAt?: string },
  submittedText: string,
  laterSteps: Step[],
): TimelineStep[] {
  const steps: Step[] = [['submitted', '提交申请', submittedText], ...laterSteps]
  return steps.map(([status, title, description], index) => ({
    status,
    title,
    description,
    time: formatDateTime(index ? updatedAt || createdAt : createdAt),
    isCurrent: index === laterSteps.length,
  }))
}
