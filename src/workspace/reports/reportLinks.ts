import { openPage } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'

export const openReportEditor = (id: string) => openPage(path`/pkg-workspace/report/index?id=${id}`)

/** Whoever has this address can read the report, until it is revoked. */
export const sharedReportPage = (token: string, isSandbox: boolean) =>
  path`/pkg-workspace/shared/index?token=${token}` + (isSandbox ? '&sandbox=1' : '')
