import { type Ref, ref, watch } from 'vue'

/** Whether this element has been scrolled away: a bar says the name of a page only while the name itself is gone. */
export function useOutOfSight(element: Readonly<Ref<HTMLElement | null>>): Readonly<Ref<boolean>> {
  const isGone = ref(false)
  // The element often comes later than its page, with the content.
  watch(element, (watched, _, onCleanup) => {
    isGone.value = false
    if (!watched) return
    const observer = new IntersectionObserver((changes) => {
      isGone.value = !changes.at(-1)?.isIntersecting
    })
    observer.observe(watched)
    onCleanup(() => observer.disconnect())
  })
  return isGone
}
