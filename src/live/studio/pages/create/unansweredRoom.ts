import { formatLiveStartTime } from '@/core/format'
import { isRefusal } from '@/core/server/apiAnswer'
import { liveApi } from '@/live/service/liveApi'
import type { RoomDraft } from '@/live/service/studioRecords'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'

/** The new room that was sent last, until it is known whether the server has made it. */
const key = 'draft:live-room-unanswered'

export const forgetUnansweredRoom = () => removeStorage(key)

/** Answers the id of the room. */
export async function sendNewRoom(draft: RoomDraft): Promise<string> {
  writeStorage(key, draft)
  try {
    const { id } = await liveApi.createRoom(draft)
    forgetUnansweredRoom()
    return String(id)
  } catch (error) {
    if (isRefusal(error)) forgetUnansweredRoom()
    throw error
  }
}

/** The room that an earlier state of this form has made unnoticed. For the very same form the server finds it itself. */
export async function findUnansweredRoom(draft: RoomDraft) {
  const sent = readStorage<RoomDraft>(key)
  if (!sent || JSON.stringify(sent) === JSON.stringify(draft)) return
  const { list } = await liveApi.getManageList()
  return list.find(
    ({ status, title, scheduledTime }) =>
      status === 'preview' &&
      title === sent.title &&
      (!sent.startTime || scheduledTime === formatLiveStartTime(sent.startTime)),
  )
}
