import { leaveChanges, useRevisedForm } from '@/core/page/useRevisedForm'
import { removeStorage } from '@/platform/storage'
import { makeBlankForm, type RoomForm } from './roomForm'

/** Of a new room the whole form is kept; of one that exists, only the fields that were changed. */
export const draftKeyOf = (roomId?: string) => (roomId ? `draft:live-room:${roomId}` : 'draft:live-room')

export const forgetDraft = (roomId?: string) => removeStorage(draftKeyOf(roomId))

/** Turns the form of a new room into unsaved edits of this one, whose circle and audience cannot change. */
export function moveDraftTo(roomId: string, form: RoomForm): void {
  leaveChanges(draftKeyOf(roomId), { ...form, circleId: undefined, visibility: undefined })
  forgetDraft()
}

/** The form of a room that exists. `fillIn` lays the unsaved edits over what the server has. */
export function useEditedRoom(roomId: string) {
  const { form, begin, unsaved } = useRevisedForm(() => draftKeyOf(roomId), makeBlankForm(), {
    identify: (value) => (Array.isArray(value) ? value.map(({ id }) => id) : value), // goods are sold meanwhile
  })
  return { form, fillIn: begin, unsaved }
}
