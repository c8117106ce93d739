import type { Directive } from 'vue'

function onKeyDown(event: KeyboardEvent): void {
  if (event.target !== event.currentTarget || (event.key !== 'Enter' && event.key !== ' ')) return
  event.preventDefault()
  ;(event.currentTarget as HTMLElement).click()
}

/**
 * For what takes taps but cannot be a button, as it holds buttons of its own, which a screen reader finds in a link but
 * not in a button. The value is its label, the argument its role while it holds none:
 *
 *     <article v-tappable="`查看课程：${title}`" @click="open">
 */
export const vTappable: Directive<HTMLElement, string | undefined, never, string> = {
  mounted(element, { value, arg = 'link' }) {
    element.setAttribute('role', arg)
    element.tabIndex = 0
    if (value) element.setAttribute('aria-label', value)
    element.addEventListener('keydown', onKeyDown)
  },
  updated(element, { value, oldValue, arg = 'link' }) {
    element.setAttribute('role', arg)
    if (value && value !== oldValue) element.setAttribute('aria-label', value)
  },
}
