import { onScopeDispose, shallowReactive } from 'vue'
import { GiftEffectScheduler } from './GiftEffectScheduler'
import type { GiftEvent } from './giftEvent'

/** What `GiftLanes` draws. */
export interface ShownGifts {
  lights: GiftEvent[]
  combos: { key: string; event: GiftEvent; count: number }[]
  overflowCount: number
}

const noGifts = (): ShownGifts => ({ lights: [], combos: [], overflowCount: 0 })

/** A page's scheduler, and what it has on the screen. */
export function useGiftEffects() {
  const lanes = shallowReactive(noGifts())
  const scheduler = new GiftEffectScheduler({
    renderer: {
      showLight: (event) => (lanes.lights = [...lanes.lights, event]),
      hideLight: (id) => (lanes.lights = lanes.lights.filter(({ recordId }) => recordId !== id)),
      showCombo: (key, event, count) => (lanes.combos = [...lanes.combos, { key, event, count }]),
      updateCombo: (key, count) =>
        (lanes.combos = lanes.combos.map((one) => (one.key === key ? { ...one, count } : one))),
      hideCombo: (key) => (lanes.combos = lanes.combos.filter((one) => one.key !== key)),
      showOverflow: (count) => (lanes.overflowCount = count),
      clearAll: () => Object.assign(lanes, noGifts()),
    },
  })
  onScopeDispose(() => scheduler.destroy())
  return { scheduler, lanes }
}
