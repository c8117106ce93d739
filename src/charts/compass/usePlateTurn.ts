import { computed, ref } from 'vue'
import { shorterTurn, wrapDegrees } from './bearings'

/** `heading` is what stands under the pointer. `turn` is for `LuopanPlate`: never wrapped, so that 359° to 1° is a step of 2°. */
export function usePlateTurn(start: number) {
  const heading = ref(wrapDegrees(start))
  const turn = ref(heading.value)

  function turnTo(degrees: number): void {
    turn.value += shorterTurn(heading.value, degrees)
    heading.value = wrapDegrees(degrees)
  }

  return { heading: computed(() => heading.value), turn: computed(() => turn.value), turnTo }
}
