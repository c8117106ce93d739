import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import type { HexagramLines } from '@/charts/hexagrams/hexagrams'
import { drawCoinFaces } from '@/charts/hexagrams/randomDraws'
import { prefersCalm } from '@/platform/motion'
import { readOracle } from './coinOracle'
import type { OracleKind } from './oracleKinds'

/** From coins at rest, through their shaking, to a hexagram. Nothing of it is kept. */
export function useCoinShake({ coinCount, tick }: OracleKind) {
  const untossed = () => Array<boolean | undefined>(coinCount).fill(undefined)
  const phase = ref<'idle' | 'shaking' | 'done'>('idle')
  const coins = shallowRef(untossed())
  const cast = shallowRef<HexagramLines>()
  const reading = computed(() => cast.value && readOracle(cast.value))

  let timer: ReturnType<typeof setInterval> | undefined
  onScopeDispose(() => clearInterval(timer))

  function start() {
    phase.value = 'shaking'
    if (prefersCalm()) return
    // These faces are only for the eye.
    timer = setInterval(() => (coins.value = coins.value.map(() => Math.random() > 0.5)), tick)
  }

  function stop() {
    clearInterval(timer)
    const faces = drawCoinFaces(coinCount)
    coins.value = faces
    cast.value = coinCount === 6 ? faces : drawCoinFaces(6)
    phase.value = 'done'
  }

  function reset() {
    phase.value = 'idle'
    coins.value = untossed()
    cast.value = undefined
  }

  return { phase, coins, cast, reading, start, stop, reset }
}
