import { path } from '@/core/server/path'
import { getJsonPage, getRecord } from '@/core/server/requestClient'
import type { SiteNotice } from './siteNotice'

export const noticeApi = {
  list: (page: number, pageSize: number) =>
    getJsonPage<SiteNotice>(path`/system/public/site-notices?page=${page}&pageSize=${pageSize}`),

  detail: (id: string) => getRecord<SiteNotice>(path`/system/public/site-notices/${id}`),
}
