import { type InjectionKey, inject, provide, reactive } from 'vue'
import { failureText } from '@/core/server/apiAnswer'
import { useAccountChange } from '@/core/session/useAccountChange'
import type { ManagedBrandContext, ManagedItem, ManagedOrder } from '@/workspace/store/managedBrand'
import { managedBrandApi } from '@/workspace/store/managedBrandApi'

const describeFailure = (error: unknown) => failureText(error, '结果未确认，请先刷新记录核对')

function createStore() {
  const state = reactive({
    context: undefined as ManagedBrandContext | undefined,
    product: [] as ManagedItem[],
    course: [] as ManagedItem[],
    orders: [] as ManagedOrder[],
    nextCursor: '',
    isBusy: false,
    error: '',
    notice: '',
  })

  /** One thing at a time. Error and notice always tell of the last one; the work may answer with its notice. */
  async function act(work: () => Promise<unknown>): Promise<void> {
    if (state.isBusy) return
    Object.assign(state, { isBusy: true, error: '', notice: '' })
    try {
      const told = await work()
      if (typeof told === 'string') state.notice = told
    } catch (error) {
      state.error = describeFailure(error)
    }
    state.isBusy = false
  }

  async function loadOrders(cursor = '') {
    const { items, nextCursor } = await managedBrandApi.orders(cursor)
    state.orders = cursor ? [...state.orders, ...items] : items
    state.nextCursor = nextCursor ?? ''
  }

  /** After a change, which has been made even when the list cannot be read. */
  const followOrders = () => loadOrders().catch(tell)

  function tell(error: unknown) {
    state.error = describeFailure(error)
  }

  const refresh = () =>
    act(async () => {
      state.context = await managedBrandApi.context()
      Object.assign(state, { product: [], course: [] })
      await loadOrders()
      if (state.context.operatingStatus === 'EXPIRED_RESTRICTED') return
      state.product = (await managedBrandApi.products().catch(tell)) ?? []
      state.course = (await managedBrandApi.courses().catch(tell)) ?? []
    })

  useAccountChange(() => Object.assign(state, { context: undefined, orders: [], nextCursor: '' }))

  return { state, act, loadOrders, followOrders, refresh }
}

const storeKey: InjectionKey<ReturnType<typeof createStore>> = Symbol('store')

/** What the page and its parts share. */
export function provideStore() {
  const store = createStore()
  provide(storeKey, store)
  return store
}

export const useStore = () => inject(storeKey)!
