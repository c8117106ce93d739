import { buildH5Link } from '@/content/sharing/share'
import { openPage } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'

export const openReportEditor = (id: string) => openPage(path`/pkg-workspace/report/index?id=${id}`)

/** Whoever has it can read the report, until it is revoked. */
export const buildReportShareLink = (token: string, isSandbox: boolean) =>
  buildH5Link('pkg-workspace/shared/index', { token, sandbox: isSandbox ? '1' : '' })
