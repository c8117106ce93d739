import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, postJson, putJson } from '@/core/server/requestClient'
import { type SentAnnouncement, toAnnouncement } from './announcement'

const current = (circleId: string) => path`/circles/${circleId}/announcement`
const one = (circleId: string, id: string) => path`/circles/${circleId}/announcements/${id}`

export const announcementApi = {
  /** Without an id, the circle's current one. */
  read: async (circleId: string, id?: string) =>
    toAnnouncement(await getJson(id ? one(circleId, id) : current(circleId))),

  async listRecent(circleId: string) {
    const answer = await getJson(path`/circles/${circleId}/announcements?page=1&pageSize=10`)
    return listIn<SentAnnouncement>(answer, 'list').flatMap((raw) => toAnnouncement(raw) ?? [])
  },

  publish: (circleId: string, content: string) => putJson(current(circleId), { content }),

  isRead: async (circleId: string, id: string) =>
    (await getJson<{ isRead?: boolean } | null>(`${one(circleId, id)}/read-status`))?.isRead === true,

  confirmRead: (circleId: string, id: string) => postJson(`${one(circleId, id)}/read`, {}),
}
