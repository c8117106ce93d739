import { screen } from '@testing-library/dom'
import { expect, onTestFinished, test, vi } from 'vitest'
import { type Component, createApp, h, ref } from 'vue'
import { type PageContentOptions, usePageContent } from '@/core/page/usePageContent'
import { type PagedListOptions, usePagedList } from '@/core/page/usePagedList'
import { RequestError } from '@/core/server/apiAnswer'
import { clearSession } from '@/core/session/session'
import { press } from '@/testing/fill'
import { showPage } from '@/testing/showPage'
import { signIn } from '@/testing/signIn'
import AppContent from './AppContent.vue'
import ContentGuard from './ContentGuard.vue'
import PagedContent from './PagedContent.vue'

const texts = { signedOut: '登录后查看书架', empty: '书架还空着' }
const shown = () => document.querySelector('.page')!.textContent
const busy = new Error('服务繁忙')
const never = () => new Promise<never>(() => {})

function showShelf(fetch: () => Promise<string[]>, options: PageContentOptions<string[]> = {}) {
  return showPage(() => {
    const content = usePageContent(fetch, [], options)
    const props = { ...texts, content, missing: '书架不存在' }
    return () => h(AppContent as Component, props, () => content.value.join())
  })
}

test.each<[string, () => Promise<string[]>, PageContentOptions<string[]>, number]>([
  ['论语', async () => ['论语'], { id: '7' }, 1],
  ['研墨中', never, {}, 1],
  ['书架还空着', async () => [], {}, 1],
  ['服务繁忙', () => Promise.reject(busy), { keepOnFailure: true }, 1],
  ['书架不存在', () => Promise.reject(new RequestError('Not found', 404)), { id: '7' }, 1],
  ['书架不存在', never, { id: '' }, 0],
  ['登录后查看书架', never, { needsAccount: true }, 0],
])('a page says %s (%#)', async (text, answer, options, calls) => {
  const fetch = vi.fn(() => new Promise<string[]>((resolve) => setTimeout(() => resolve(answer()))))
  await showShelf(fetch, options)
  await expect.poll(shown).toContain(text)
  expect(fetch).toHaveBeenCalledTimes(calls)
})

test.each<[PageContentOptions<string[]>, Error, string]>([
  [{}, busy, '服务繁忙'],
  [{ once: true }, busy, '论语'],
  [{ keepOnFailure: true }, busy, '论语'],
  [{ keepOnFailure: true }, new RequestError('Not found', 404), '书架不存在'],
  [{ keepOnFailure: true }, new RequestError('仅藏书人可看', 403), '仅藏书人可看'],
])('%j: a page that comes back and meets %s shows %s', async (options, failure, text) => {
  signIn()
  const fetch = vi.fn(async () => ['论语'])
  const happen = await showShelf(fetch, options)
  fetch.mockRejectedValue(failure)
  await happen('show')
  expect(shown()).toContain(text)
})

test('the answer for a filter that is no longer chosen is dropped', async () => {
  const kind = ref('经')
  const answers: Record<string, (books: string[]) => void> = {}
  const fetch = () => new Promise<string[]>((resolve) => (answers[kind.value] = resolve))
  await showShelf(fetch, { filters: () => kind.value })
  kind.value = '史'
  await expect.poll(() => answers.史).toBeDefined()
  answers.史(['史记'])
  answers.经(['论语'])
  await expect.poll(shown).toBe('史记')
})

function showList(options: PagedListOptions<string>, props = {}) {
  return showPage(() => {
    const list = usePagedList({ pageSize: 2, ...options })
    return () =>
      h(
        PagedContent as Component,
        { ...texts, list, ...props },
        { default: ({ items }: { items: string[] }) => items.join() },
      )
  })
}

const kept = { needsAccount: true, keepOnFailure: true, once: true }
test.each([
  ['a page', (fetch: () => Promise<string[]>) => showShelf(fetch, kept)],
  [
    'a list',
    (fetch: () => Promise<string[]>) =>
      showList({ ...kept, fetcher: async () => ({ items: await fetch() }) }, { once: true }),
  ],
])('%s shows nothing of one account to the next, nor to a visitor', async (_, show) => {
  signIn()
  const fetch = vi.fn(async () => ['私藏'])
  const happen = await show(fetch)
  fetch.mockRejectedValue(busy)
  await happen('pullDownRefresh')
  await screen.findByText('刷新失败，请稍后重试')
  expect(shown()).toContain('私藏')

  clearSession()
  signIn()
  await happen('show')
  expect(shown()).toContain('服务繁忙')

  clearSession()
  await happen('show')
  expect(shown()).toContain('登录后查看书架')
})

const books = ['论语', '孟子', '史记', '汉书', '庄子']
const cut = async ({ page }: { page: number }) => ({ items: books.slice(page * 2 - 2, page * 2) })

test('a page of a list that has failed waits for the person', async () => {
  const fetcher = vi.fn(cut)
  const happen = await showList({ fetcher }, { once: true })
  fetcher.mockRejectedValueOnce(busy)
  await happen('reachBottom')
  await happen('reachBottom')
  expect(fetcher).toHaveBeenCalledTimes(2)
  await press('加载失败，点击重试')
  await expect.poll(shown).toContain('汉书')
})

test.each([
  ['庄子', '庄子已到卷尾'],
  ['老子', '书架还空着'],
])('a filter for %s on the device looks through all pages', async (sought, text) => {
  await showList({ fetcher: cut }, { once: true, only: (book: string) => book === sought })
  await expect.poll(shown).toBe(text)
})

test('a list from the device does not say that it has ended while the server is asked', async () => {
  await showList({ fetcher: never, startWith: ['论语'] })
  expect(shown()).toBe('论语')
})

test('content that cannot be drawn says so, is reported, and can be asked for again', async () => {
  const order = ref<{ buyer?: { name: string } }>({})
  const retry = () => (order.value = { buyer: { name: '周慎之' } })
  const app = createApp(() => h(ContentGuard, { onRetry: retry }, () => order.value.buyer!.name))
  app.config.errorHandler = vi.fn()
  const place = document.body.appendChild(document.createElement('div'))
  app.mount(place)
  onTestFinished(() => {
    app.unmount()
    place.remove()
  })

  await screen.findByText('内容不完整，暂时无法显示')
  expect(app.config.errorHandler).toHaveBeenCalledOnce()
  await press('重试')
  await expect.poll(() => place.textContent).toBe('周慎之')
})
