import { computed } from 'vue'
import { partnerApi } from '@/business/partners/partnerApi'
import type { PinnedBoard, PinnedCatalogItem, PinnedSlot } from '@/business/station/pinned'
import { stationPinnedApi } from '@/business/station/stationPinnedApi'
import { usePageContent } from '@/core/page/usePageContent'
import { useStoredForm } from '@/core/page/useStoredForm'

/** The boards of a station as they are being changed. Nothing is sent before `save`. */
export function usePinnedBoards(askedId?: string) {
  const saved = usePageContent(
    async () => {
      const stationId = askedId || (await partnerApi.getMyStation()).id
      return { stationId, boards: await stationPinnedApi.getBoards(stationId) }
    },
    undefined,
    { needsAccount: true, keepOnFailure: true },
  )
  /** By board, in the order in which they were first changed. */
  const draft = useStoredForm('draft:station-pins', { changes: {} as Record<string, PinnedSlot[]> })
  const change = (board: string, slots: PinnedSlot[]) =>
    (draft.changes = { ...draft.changes, [board]: slots })
  const discard = () => (draft.changes = {})

  const boards = computed(() =>
    (saved.value?.boards ?? []).map((board) => ({
      ...board,
      slots: draft.changes[board.board] ?? board.slots,
    })),
  )

  function put({ board, slots }: PinnedBoard, place: number, content: PinnedCatalogItem | null): void {
    change(
      board,
      slots.map((slot) => (slot.slotIndex === place ? { ...slot, content } : slot)),
    )
  }

  /** Into the empty slots, from the first on. */
  function fill({ board, slots }: PinnedBoard, items: PinnedCatalogItem[]): void {
    const waiting = [...items]
    change(
      board,
      slots.map((slot) => ({ ...slot, content: slot.content ?? waiting.shift() ?? null })),
    )
  }

  /** After a failure all changes are still there, and are all sent again. */
  async function save(): Promise<void> {
    const { stationId } = saved.value!
    for (const [board, slots] of Object.entries(draft.changes))
      await stationPinnedApi.saveBatch(stationId, board, slots)
    saved.value = { stationId, boards: boards.value }
    discard()
  }

  const hasChanges = computed(() => Object.keys(draft.changes).length > 0)
  return { saved, boards, hasChanges, put, fill, save, discard }
}
