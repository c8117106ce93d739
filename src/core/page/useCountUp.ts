import { onScopeDispose, ref } from 'vue'

/** Counts from 0 to `last`, one in each frame, for what is too long to be laid out at once. */
export function useCountUp(last: number) {
  const count = ref(0)
  let frame = requestAnimationFrame(function step() {
    if (++count.value < last) frame = requestAnimationFrame(step)
  })
  onScopeDispose(() => cancelAnimationFrame(frame))
  return count
}
