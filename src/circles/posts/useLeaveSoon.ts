import { onScopeDispose } from 'vue'

const timeToRead = 600

/** Leaves a page once the person has read that it is done, unless they have left it by then. */
export function useLeaveSoon(): (leave: () => unknown) => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  let isOpen = true
  onScopeDispose(() => {
    isOpen = false
    clearTimeout(timer)
  })
  return (leave) => {
    if (isOpen) timer = setTimeout(leave, timeToRead)
  }
}
