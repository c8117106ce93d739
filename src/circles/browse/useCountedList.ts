import { usePagedList } from '@/core/page/usePagedList'

/** Posts, members or circles, twenty to a page until their total is there. A promised page that is empty has failed. */
export function useCountedList<Item extends { id: string }>(
  read: (page: number) => Promise<{ data: Item[]; total: number }>,
) {
  return usePagedList<Item>({
    endsBy: 'total',
    idOf: ({ id }) => id,
    async fetcher({ page }) {
      const { data: items, total } = await read(page)
      if (page > 1 && !items.length) throw new Error('加载失败')
      return { items, total }
    },
  })
}
