import { computed, watch } from 'vue'
import { partnerApi } from '@/business/partners/partnerApi'
import type { PinnedBoard, PinnedCatalogItem, PinnedSlot } from '@/business/station/pinned'
import { stationPinnedApi } from '@/business/station/stationPinnedApi'
import { usePageContent } from '@/core/page/usePageContent'
import { useRevisedForm } from '@/core/page/useRevisedForm'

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
  const identify = (slots?: PinnedSlot[]) =>
    slots?.map(({ content }) => content && [content.contentType, content.id])
  /** By board. */
  const { form, begin, unsaved } = useRevisedForm<Record<string, PinnedSlot[]>>(
    () => 'draft:station-pins',
    {},
    { identify },
  )
  watch(
    () => saved.value,
    (loaded) => loaded && begin(Object.fromEntries(loaded.boards.map(({ board, slots }) => [board, slots]))),
    { flush: 'sync' },
  )
  function change(board: string, slots: PinnedSlot[]) {
    form[board] = slots
  }

  const boards = computed(() =>
    (saved.value?.boards ?? []).map((board) => ({ ...board, slots: form[board.board] ?? board.slots })),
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
    const { stationId, boards: before } = saved.value!
    for (const { board, slots } of before)
      if (JSON.stringify(identify(form[board])) !== JSON.stringify(identify(slots)))
        await stationPinnedApi.saveBatch(stationId, board, form[board])
    saved.value = { stationId, boards: boards.value }
  }

  return { saved, boards, unsaved, put, fill, save }
}
