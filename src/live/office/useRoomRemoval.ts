import { useAction } from '@/core/page/useAction'
import { acceptGone } from '@/core/server/apiAnswer'
import { liveApi } from '@/live/service/liveApi'
import { confirm, type Question, toastSuccess } from '@/platform/dialogs'

/** A room that is no longer there was deleted in another tab, or by a call whose answer was lost. */
const deleteRoom = (roomId: string) => liveApi.deleteRoom(roomId).catch(acceptGone)

/** Asks, then deletes a room, one at a time. `drop` takes it out of the page's list. */
export function useRoomRemoval(drop: (roomId: string) => void) {
  const { busy, run } = useAction()

  return async (roomId: string, question: Question) => {
    if (busy.value || !(await confirm({ ...question, isDangerous: true }))) return
    if (!(await run(() => deleteRoom(roomId), { fallback: '删除失败' }))) return
    drop(roomId)
    void toastSuccess('已删除')
  }
}
