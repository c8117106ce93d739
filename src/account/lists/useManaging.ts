import { ref } from 'vue'
import { useAccountChange } from '@/core/session/useAccountChange'

/** The mode in which several entries of a list are selected, by their ids. */
export function useManaging() {
  const isManaging = ref(false)
  const selected = ref(new Set<string>())

  const select = (entries: { id: string }[]) => (selected.value = new Set(entries.map(({ id }) => id)))

  function toggle(id: string) {
    if (!selected.value.delete(id)) selected.value.add(id)
  }

  function manage(isOn: boolean) {
    isManaging.value = isOn
    select([])
  }
  useAccountChange(() => manage(false))

  return { isManaging, selected, select, toggle, manage }
}
