import type { Directive } from 'vue'

function onKeyDown(event: KeyboardEvent): void {
  if (event.target !== event.currentTarget || (event.key !== 'Enter' && event.key !== ' ')) return
  event.preventDefault()
  ;(event.currentTarget as HTMLElement).click()
}

/**
 * For what takes taps but cannot be a button, as it holds buttons of its own. The value is its label, the argument its
 * role when it is no button:
 *
 *     <article v-tappable:link="`查看课程：${title}`" @click="open">
 */
export const vTappable: Directive<HTMLElement, string | undefined, never, string> = {
  mounted(element, { value, arg = 'button' }) {
    element.setAttribute('role', arg)
    element.tabIndex = 0
    if (value) element.setAttribute('aria-label', value)
    element.addEventListener('keydown', onKeyDown)
  },
  updated(element, { value, oldValue }) {
    if (value && value !== oldValue) element.setAttribute('aria-label', value)
  },
}
