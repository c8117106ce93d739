import { expect, test } from 'vitest'
import { type Page, type PagedListOptions, usePagedList } from './usePagedList'

interface Call {
  params: Record<string, unknown>
  answer(page: Page<number>): Promise<void>
  fail(message?: string): Promise<void>
}

/** A list of pages of two whose answers the test gives. */
function start(options: Partial<PagedListOptions<number>> = {}) {
  const calls: Call[] = []
  const settled = () => new Promise<void>((resolve) => setTimeout(resolve))
  const list = usePagedList<number>({
    pageSize: 2,
    fetcher: (params) =>
      new Promise((resolve, reject) => {
        calls.push({
          params,
          answer(page) {
            resolve(page)
            return settled()
          },
          fail(message) {
            reject(new Error(message))
            return settled()
          },
        })
      }),
    ...options,
  })
  return { list, calls }
}

test.each<[Partial<PagedListOptions<number>>, Page<number>[], string]>([
  [{}, [{ items: [1, 2] }, { items: [3] }], 'nomore'],
  [{}, [{ items: [1, 2] }, { items: [3, 4], total: 4 }], 'more'],
  [{}, [{ items: [] }], 'more'],
  [{}, [{ items: [1], received: 2 }], 'more'],
  [{ endsBy: 'emptyPage' }, [{ items: [1] }], 'more'],
  [{ endsBy: 'emptyPage' }, [{ items: [1] }, { items: [] }], 'nomore'],
  [{ endsBy: 'total' }, [{ items: [1, 2], total: 2 }], 'nomore'],
  [{ endsBy: 'total' }, [{ items: [1], received: 2, total: 3 }], 'more'],
])('%j with the pages %j says "%s"', async (options, pages, status) => {
  const { list, calls } = start(options)
  void list.refresh()
  for (const [index, page] of pages.entries()) {
    if (index) void list.loadMore()
    await calls[index].answer(page)
  }
  expect(calls).toHaveLength(pages.length)
  expect(list.loadStatus.value).toBe(status)
})

test('only the newest refresh counts, and it takes a page that is on its way with it', async () => {
  const { list, calls } = start()
  void list.refresh()
  await calls[0].answer({ items: [1, 2] })
  void list.loadMore()
  void list.refresh()
  void list.refresh()
  await calls[1].answer({ items: [3, 4] })
  await calls[2].fail()
  expect([list.list.value, list.loading.value, list.loadingMore.value]).toEqual([[1, 2], true, false])
  await calls[3].answer({ items: [9] })
  expect([list.list.value, list.loading.value]).toEqual([[9], false])
})

test('a failed refresh empties the list; a failed page can be asked for again', async () => {
  const { list, calls } = start({ getParams: () => ({ sort: 'new', page: 7 }) })
  void list.refresh()
  await calls[0].answer({ items: [1, 2] })
  void list.loadMore()
  await calls[1].fail('网络异常')
  expect([list.moreError.value, list.error.value, list.hasMore.value]).toEqual(['网络异常', '', true])
  void list.loadMore()
  expect(calls[2].params).toEqual({ sort: 'new', page: 2, pageSize: 2 })
  await calls[2].answer({ items: [3] })
  expect(list.list.value).toEqual([1, 2, 3])

  void list.refresh()
  await calls[3].fail()
  expect([list.list.value, list.error.value, list.isEmpty.value]).toEqual([[], '加载失败，请稍后重试', false])
})

test('revalidate brings all shown pages up to date at once, or changes nothing', async () => {
  const { list, calls } = start({ idOf: String })
  void list.refresh()
  await calls[0].answer({ items: [1, 2] })
  void list.loadMore()
  await calls[1].answer({ items: [2, 3] })
  expect(list.list.value).toEqual([1, 2, 3])

  void list.revalidate()
  await calls[2].answer({ items: [0, 1] })
  void list.loadMore()
  expect(calls).toHaveLength(4)
  await calls[3].fail()
  expect(list.list.value).toEqual([1, 2, 3])

  void list.revalidate()
  await calls[4].answer({ items: [0, 1], total: 4 })
  await calls[5].answer({ items: [2, 3], total: 4 })
  expect([list.list.value, list.hasMore.value]).toEqual([[0, 1, 2, 3], false])
})
