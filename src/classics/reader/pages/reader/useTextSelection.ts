import { onBeforeUnmount, onMounted, type Ref, ref } from 'vue'

/** The words that are selected within this element, while they are enough to explain and not too many. */
export function useTextSelection(root: Readonly<Ref<HTMLElement | null>>) {
  const selected = ref('')

  function read(): void {
    const selection = getSelection()
    const text = root.value?.contains(selection?.anchorNode ?? null) ? String(selection).trim() : ''
    selected.value = text.length >= 2 && text.length <= 200 ? text : ''
  }
  onMounted(() => document.addEventListener('selectionchange', read))
  onBeforeUnmount(() => document.removeEventListener('selectionchange', read))

  /** Ends the selection, and answers its words. */
  function takeSelection(): string {
    const text = selected.value
    selected.value = ''
    getSelection()?.removeAllRanges()
    return text
  }

  return { selected, takeSelection }
}
