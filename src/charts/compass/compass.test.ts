import { afterEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { eightDirectionName, headingToMountains } from './bearings'
import { findPlateStyle, layOutPlate } from './plateStyles'
import { chuanshanDragonRing, fuxiHexagramCircle, type RingMark } from './rings'
import { useCompassHeading } from './useCompassHeading'
import { usePlateTurn } from './usePlateTurn'

afterEach(() => vi.useRealTimers())

test.each([
  [180, '坐子向午', '正南', 180],
  [7.5, '坐丁向癸', '正北', 7.5],
  [22.5, '坐未向丑', '东北', 22.5],
  [337.5, '坐丙向壬', '正北', 337.5],
  [352.5, '坐午向子', '正北', 352.5],
  [359.97, '坐午向子', '正北', 0],
  [-89.96, '坐卯向酉', '正西', 270],
])('%s° is %s, %s', (heading, label, direction, deg) => {
  expect(headingToMountains(heading)).toMatchObject({ label, deg })
  expect(eightDirectionName(heading)).toBe(direction)
})

test('the plate crosses north by the shorter way, in both directions', () => {
  const { heading, turn, turnTo } = usePlateTurn(359)
  turnTo(1)
  expect([heading.value, turn.value]).toEqual([1, 361])
  turnTo(-10)
  expect([heading.value, turn.value]).toEqual([350, 350])
})

test('dragons and hexagrams stand where an engraved plate has them', () => {
  const namesAt = (ring: RingMark[], ...angles: number[]) =>
    angles.map((angle) => ring.find((mark) => mark.angle === angle)?.name).join(' ')
  expect(namesAt(chuanshanDragonRing, 340, 345, 350, 0, 90, 180, 270)).toBe(
    '癸亥 空 甲子 戊子 辛卯 甲午 丁酉',
  )
  const count = (luck: string) => chuanshanDragonRing.filter(({ jiXiong }) => jiXiong === luck).length
  expect(['吉', '凶', '空亡'].map(count)).toEqual([24, 36, 12])
  expect(namesAt(fuxiHexagramCircle, 0, 90, 180, 270)).toBe('坤 同人 乾 師')
})

test.each([
  ['sanyuan', { circles: [196, 170, 146, 122, 66], bandMid: 134, baguaOut: 122, pool: 62 }],
  ['sanhe', { circles: [196, 170, 146, 124, 102, 78], needleMid: 135, needleFeng: 113, pool: 74 }],
  ['zonghe', { circles: [196, 170, 146, 122, 98, 42], ring64: 158, ring72: 134, pool: 40 }],
  ['jianyi', { circles: [196, 170, 146], bandMid: 158, pool: 142 }],
])('the rings of %s fill the plate without a gap', (id, radii) => {
  expect(layOutPlate(findPlateStyle(id))).toMatchObject(radii)
})

test('a sensor that wakes late takes over, is thinned out, and is silent once stopped', async () => {
  vi.useFakeTimers()
  const headings: number[] = []
  const scope = effectScope()
  const { status, start } = scope.run(() => useCompassHeading((degrees) => headings.push(degrees)))!
  async function sense(reading: object) {
    for (const name of ['deviceorientation', 'deviceorientationabsolute'])
      dispatchEvent(Object.assign(new Event(name), reading))
    await vi.advanceTimersByTimeAsync(20)
  }

  start()
  await vi.advanceTimersByTimeAsync(0)
  await sense({ absolute: true, alpha: null })
  await sense({ absolute: false, alpha: 40 })
  await sense({ webkitCompassHeading: -1 })
  expect(status.value).toBe('starting')
  await vi.advanceTimersByTimeAsync(3000)
  expect(status.value).toBe('unavailable')

  for (const alpha of [10, 11, 12, 13, 14]) await sense({ absolute: true, alpha })
  expect(status.value).toBe('active')
  scope.stop()
  await vi.advanceTimersByTimeAsync(100)
  await sense({ webkitCompassHeading: 90 })
  expect(headings).toEqual([350, 347])
})
