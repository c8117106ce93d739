import { ref, shallowRef } from 'vue'
import { getAccountRevision } from '@/core/session/session'
import { useTicket } from './useTicket'

/**
 * Loads what a page shows. `isLoading` asks for a skeleton, and only while there is nothing else to show: a reload goes
 * on silently behind the old content. A second `load` while one runs does nothing.
 */
export function useLoad<Loaded, Empty>(fetch: () => Promise<Loaded>, empty: Empty) {
  const content = shallowRef<Loaded | Empty>(empty)
  const isLoading = ref(true)
  const error = ref('')
  const takeTicket = useTicket()
  let running: (() => boolean) | undefined
  let loadedFor = getAccountRevision()

  const hasNothing = () => content.value === empty || (Array.isArray(content.value) && !content.value.length)

  async function load(): Promise<void> {
    if (running?.()) return
    const isValid = takeTicket()
    const account = getAccountRevision()
    running = isValid
    if (account !== loadedFor) content.value = empty // nobody sees what another person has loaded
    loadedFor = account
    isLoading.value = hasNothing()
    error.value = ''
    try {
      const loaded = await fetch()
      if (isValid()) content.value = loaded
      else if (running === isValid && account !== getAccountRevision()) return load() // now for who is there now
    } catch (failure) {
      if (running === isValid) error.value = (failure as Error).message || '加载失败'
    }
    if (running !== isValid) return
    running = undefined
    isLoading.value = false
  }

  return { content, isLoading, error, load }
}
