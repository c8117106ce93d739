import { onScopeDispose } from 'vue'
import { goBackOrHome } from '@/core/navigation/navigation'
import { onPageHide } from '@/platform/pageStack/hooks'

/** Goes back once a success has been read, unless the person has left by themselves. */
export function useLeaveSoon(): (delay: number) => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  let isOpen = true
  onPageHide(() => clearTimeout(timer))
  onScopeDispose(() => {
    isOpen = false
    clearTimeout(timer)
  })
  return (delay) => {
    if (isOpen) timer = setTimeout(goBackOrHome, delay)
  }
}
