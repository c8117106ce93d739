import { computed, type MaybeRefOrGetter, onScopeDispose, ref, toValue, watch } from 'vue'

/** The milliseconds until a moment, told every second, never below 0. Nothing ticks once they are over. */
export function useCountdown(end: MaybeRefOrGetter<Date | string | number>) {
  const now = ref(Date.now())
  const endTime = computed(() => new Date(toValue(end)).getTime() || 0)
  let timer: ReturnType<typeof setInterval> | undefined

  const stop = () => clearInterval(timer)
  function tick() {
    now.value = Date.now()
    if (now.value >= endTime.value) stop()
  }
  watch(
    endTime,
    () => {
      stop()
      timer = setInterval(tick, 1000)
      tick()
    },
    { immediate: true },
  )
  onScopeDispose(stop)

  return computed(() => Math.max(0, endTime.value - now.value))
}
