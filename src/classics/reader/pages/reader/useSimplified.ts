import { shallowRef } from 'vue'
import { classicsApi } from '@/classics/classicsApi'
import { useTicket } from '@/core/page/useTicket'

/** A chapter in simplified characters. It is only laid over the text: whatever is sent or saved is the chapter's own. */
export function useSimplified() {
  const overlay = shallowRef(new Map<number, string>())
  const takeTicket = useTicket()

  /** Without it the chapter is read as it was written. */
  async function loadSimplifiedOverlay(chapterId: string): Promise<void> {
    const isValid = takeTicket()
    overlay.value = new Map()
    const answer = await classicsApi.chapterSimplified(chapterId).catch(() => undefined)
    if (!isValid()) return
    const converted = (answer?.segments ?? []).filter(({ converted }) => converted)
    overlay.value = new Map(converted.map(({ sortOrder, text }) => [sortOrder, text]))
  }

  /** A text of another length belongs to another paragraph. */
  function displayParagraph(own: string, position: number): string {
    const simplified = overlay.value.get(position)
    return simplified?.length === own.length ? simplified : own
  }

  return { loadSimplifiedOverlay, displayParagraph }
}
