import { navigate } from '@/core/navigation/navigation'
import { toQuery } from '@/core/server/path'

/** A paid membership leads back to this report; a draft has no record to come back to. */
export const openMembership = (recordId: string, reportType: string) =>
  navigate(`/pkg-agent/agent/yunzhu-member?${toQuery({ recordId: recordId && `${recordId}:${reportType}` })}`)
