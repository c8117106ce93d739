import { computed, onMounted, reactive, watch } from 'vue'
import { getPurchaseAccessToken } from '@/core/purchaseIdentity/identities'
import { getAccountRevision } from '@/core/session/session'
import { useSignedIn } from '@/core/session/useSignedIn'
import { toast } from '@/platform/dialogs'
import { onPageShow, onPullDownRefresh } from '@/platform/pageStack/hooks'
import { useLoad } from './useLoad'

/** What a page shows, or why it cannot. */
export interface PageContent<Value = unknown> {
  value: Value
  /** Also when the server has refused a visitor what it may show to somebody who is signed in. */
  readonly isSignedOut: boolean
  /** The server shows it to others, such as the members of a circle. */
  readonly isClosed: boolean
  /** The address names no record, or one that the server does not know. */
  readonly isMissing: boolean
  readonly isLoading: boolean
  readonly error: string
  readonly isEmpty: boolean
  /** Asks anew, behind what is shown. Never rejects. */
  load(): Promise<void>
}

export interface PageContentOptions<Loaded> {
  /** Nothing is asked for a visitor. */
  needsAccount?: boolean
  /** With `needsAccount`: a guest who has bought something counts as signed in. */
  orGuest?: boolean
  /** The record that the address names. Without one nothing is asked. */
  id?: string
  /** Not again when the page comes back, unless it has failed or somebody else has signed in: right for forms. */
  once?: boolean
  /** What is shown stays when a later load fails, unless the server has refused it. */
  keepOnFailure?: boolean
  /** What `fetch` depends on. When it changes, the page begins anew. */
  filters?: () => unknown
  /** For what is no plain list. */
  isEmpty?: (loaded: Loaded) => boolean
}

/**
 * Loads what a page shows: at first, whenever the page comes back, and when it is pulled down. `AppPage` and
 * `AppContent` draw its states. `empty` is its value until there is an answer.
 *
 *     const order = usePageContent(() => orderApi.detail(id), undefined, { id, needsAccount: true })
 *
 *     <AppPage v-slot="{ value }" title="订单详情" :content="order" signed-out="登录后查看订单" missing="订单不存在">
 */
export function usePageContent<Loaded, Empty extends Loaded | undefined | null>(
  fetch: () => Promise<Loaded>,
  empty: Empty,
  options: PageContentOptions<Loaded> = {},
): PageContent<Loaded | Exclude<Empty, NonNullable<unknown>>> {
  const { needsAccount, once, keepOnFailure, filters, isEmpty = isEmptyList } = options
  const { content, isLoading, error, isUnknown, isRefused, load, reload } = useLoad(fetch, empty)
  const isSignedIn = useSignedIn(options.orGuest ? getPurchaseAccessToken : undefined)
  const isSignedOut = computed(() => Boolean(needsAccount) && !isSignedIn.value)
  const lacksId = 'id' in options && !options.id
  const mayAsk = () => !isSignedOut.value && !lacksId
  const hasAnswer = computed(() => content.value !== empty)
  const isKept = computed(() => keepOnFailure && hasAnswer.value && !isUnknown.value && !isRefused.value)
  let askedFor: number | undefined

  async function ask(how: () => Promise<void>) {
    if (!mayAsk()) {
      content.value = empty
      return
    }
    askedFor = getAccountRevision()
    await how()
  }

  function show() {
    const isThere = hasAnswer.value && !error.value && askedFor === getAccountRevision()
    if (!(once && isThere)) return ask(load)
  }
  onMounted(show) // a part of a page may come later than the page
  onPageShow(show)

  onPullDownRefresh(async () => {
    await ask(reload)
    if (error.value && isKept.value) void toast('刷新失败，请稍后重试')
  })

  watch(
    () => JSON.stringify(filters?.()),
    () => {
      content.value = empty
      void ask(reload)
    },
  )

  return reactive({
    value: content,
    isSignedOut: computed(() => isSignedOut.value || (isRefused.value && !isSignedIn.value)),
    isClosed: isRefused,
    isMissing: computed(() => lacksId || isUnknown.value),
    isLoading: computed(() => isLoading.value && !lacksId),
    error: computed(() => (isKept.value ? '' : error.value)),
    isEmpty: computed(() => content.value == null || isEmpty(content.value as Loaded)),
    load: () => ask(reload),
  }) as PageContent<never>
}

const isEmptyList = (loaded: unknown) => Array.isArray(loaded) && !loaded.length
