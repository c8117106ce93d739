import { expect, onTestFinished, test, vi } from 'vitest'
import { effectScope } from 'vue'
import * as draws from '@/charts/hexagrams/randomDraws'
import { type OracleKind, oracleKinds } from './oracleKinds'
import { useCoinShake } from './useCoinShake'

function startShaking(kind: OracleKind) {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const scope = effectScope()
  const shake = scope.run(() => useCoinShake(kind))!
  shake.start()
  return { ...shake, leave: () => scope.stop() }
}

test.each([
  ['jinqianke', [true, false, false, false, false, false], '地雷复'],
  ['kongming', [false, false, false, false, false], '乾为天'],
] as const)('the coins of %s stay as they fell', (key, faces, name) => {
  const draw = vi
    .spyOn(draws, 'drawCoinFaces')
    .mockReturnValueOnce([...faces])
    .mockReturnValue(Array(6).fill(true))
  onTestFinished(() => draw.mockRestore())
  const { stop, coins, reading } = startShaking(oracleKinds[key])
  stop()
  vi.advanceTimersByTime(1000)
  expect([coins.value, reading.value?.name]).toEqual([faces, name])
})

test('leaving the page stops the coins', () => {
  const { leave } = startShaking(oracleKinds.jinqianke)
  expect(vi.getTimerCount()).toBe(1)
  leave()
  expect(vi.getTimerCount()).toBe(0)
})
