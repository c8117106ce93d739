import { reactive, ref } from 'vue'
import { useAction } from '@/core/page/useAction'
import { acceptGone } from '@/core/server/apiAnswer'

interface RemovalOptions {
  /** Asks the server to remove one. */
  remove(id: string): Promise<unknown>
  /** Takes one that is gone off the page. */
  drop(id: string): void
  reload(): Promise<void>
  done: string
  fallback: string
}

/** Removing from one's own list: a single entry, or several that were ticked in 批量管理. */
export function useRemoval({ remove, drop, reload, done, fallback }: RemovalOptions) {
  const isManaging = ref(false)
  const selected = reactive(new Set<string>())
  const { busy, run } = useAction()

  function manage(isOn: boolean) {
    isManaging.value = isOn
    selected.clear()
  }

  function toggle(id: string) {
    if (!selected.delete(id)) selected.add(id)
  }

  /** What the server no longer knows is gone too: removed elsewhere, or by a call whose answer was lost. */
  async function removeAndDrop(id: string) {
    await remove(id).catch(acceptGone)
    selected.delete(id)
    drop(id)
  }

  /** What could not be removed stays ticked, for another try. */
  async function removeAll() {
    const outcomes = await Promise.allSettled([...selected].map(removeAndDrop))
    const failure = outcomes.find((outcome) => outcome.status === 'rejected')
    if (!failure) return manage(false)
    void reload()
    throw failure.reason
  }

  return reactive({
    isManaging,
    selected,
    busy,
    manage,
    toggle,
    removeOne: (id: string) => run(() => removeAndDrop(id), { done, fallback }),
    removeSelected: () => selected.size > 0 && run(removeAll, { done, fallback }),
  })
}

export type Removal = ReturnType<typeof useRemoval>
