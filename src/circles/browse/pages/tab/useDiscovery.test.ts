import { answerWith, isOffline } from '@server/testing/answerWith'
import { expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { useDiscovery } from './useDiscovery'

const idsUpTo = (count: number) => Array.from({ length: count }, (_, index) => String(index + 1))

/** A server that has `count` circles, and claims `total`. */
const serve = (count: number, total = count) =>
  answerWith(({ call }) => {
    const page = Number(/page=(\d+)/.exec(call)?.[1])
    const data = idsUpTo(count)
      .slice((page - 1) * 20, page * 20)
      .map((id) => ({ id, isJoined: true }))
    return [200, { code: 200, data: { data, total } }]
  })

async function open(joined: string[] = []) {
  const discovery = useDiscovery(ref(new Set(joined)))
  await vi.waitUntil(() => !discovery.isLoading.value)
  return discovery
}

test.each<[string, number, number, number, string[]]>([
  ['the batches go round', 9, 9, 0, ['1', '5', '9', '1']],
  ['the next page follows the last batch', 45, 45, 12, ['13', '17', '21', '25']],
  ['an empty page ends the list', 8, 30, 0, ['1', '5', '5', '1']],
])('%s', async (_, count, total, joined, firstOfEach) => {
  serve(count, total)
  const { batch, nextBatch } = await open(idsUpTo(joined))
  for (const id of firstOfEach) {
    expect(batch.value[0].id).toBe(id)
    await nextBatch()
  }
})

test('somebody who has joined the whole first page is shown the start of the second', async () => {
  serve(45)
  const { batch, emptyReason, nextBatch } = await open(idsUpTo(20))
  expect([batch.value, emptyReason.value]).toEqual([[], 'more'])
  await nextBatch()
  expect(batch.value[0].id).toBe('21')
})

test('the kept circles show at once and stay offline, without saying who had joined them', async () => {
  serve(3)
  await open()
  answerWith(isOffline)
  const { batch, hasFailed, load } = useDiscovery(ref(new Set<string>()))
  expect(batch.value.map(({ isJoined }) => isJoined)).toEqual([false, false, false])
  await load(true)
  expect([batch.value.length, hasFailed.value]).toEqual([3, false])
})
