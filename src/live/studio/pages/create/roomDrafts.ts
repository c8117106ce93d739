import { reactive, watch } from 'vue'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import { makeBlankForm, type RoomForm } from './roomForm'

/** Of a new room the whole form is kept; of one that exists, only the fields that were changed. */
export const draftKeyOf = (roomId?: string) => (roomId ? `draft:live-room:${roomId}` : 'draft:live-room')

export const forgetDraft = (roomId?: string) => removeStorage(draftKeyOf(roomId))

/** Turns the form of a new room into unsaved edits of this one, whose circle and audience cannot change. */
export function moveDraftTo(roomId: string, form: RoomForm): void {
  writeStorage(draftKeyOf(roomId), { ...form, circleId: undefined, visibility: undefined })
  forgetDraft()
}

const pickChanged = (form: RoomForm, saved: RoomForm) =>
  Object.fromEntries(
    Object.entries(form).filter(
      ([field, value]) => JSON.stringify(value) !== JSON.stringify(saved[field as keyof RoomForm]),
    ),
  )

/** The form of a room that exists. `fillIn` lays the unsaved edits over what the server has. */
export function useEditedRoom(roomId: string) {
  const form = reactive(makeBlankForm())
  let saved: RoomForm | undefined

  watch(form, () => saved && writeStorage(draftKeyOf(roomId), pickChanged(form, saved)), { flush: 'sync' })

  function fillIn(room: RoomForm): void {
    saved = undefined
    Object.assign(form, room, readStorage(draftKeyOf(roomId)))
    saved = JSON.parse(JSON.stringify(room))
  }

  return { form, fillIn }
}
