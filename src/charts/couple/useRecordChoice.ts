import { computed, reactive, ref } from 'vue'
import { myBaziRecords } from '@/charts/bazi/baziRecords'
import { usePageContent } from '@/core/page/usePageContent'

/**
 * The person's own bazi charts, of which the first is chosen until another is. They are read again when the page comes
 * back, as one may have been cast meanwhile.
 */
export function useRecordChoice(isWanted = () => true) {
  const records = usePageContent(async () => (isWanted() ? myBaziRecords() : []), [], {
    needsAccount: true,
    filters: isWanted,
  })
  const tapped = ref<string>()
  const chosenId = computed(
    () => (records.value.find(({ id }) => id === tapped.value) ?? records.value.at(0))?.id,
  )

  function choose(id: string) {
    tapped.value = id
  }

  return reactive({ records, chosenId, choose })
}

export type RecordChoice = ReturnType<typeof useRecordChoice>
