import { computed, ref } from 'vue'
import type { ConsultCall } from '@/circles/consultation/call'
import { callApi } from '@/circles/consultation/callApi'
import type { ConsultQuestion } from '@/circles/consultation/question'
import { questionApi } from '@/circles/consultation/questionApi'
import { readTime } from '@/core/format'
import { usePageContent } from '@/core/page/usePageContent'
import { usePagedList } from '@/core/page/usePagedList'
import { getCurrentUserId } from '@/core/session/session'
import { useViewerId } from '@/core/session/useViewerId'
import { onReachBottom } from '@/platform/pageStack/hooks'
import { type ConsultOrderRow, type OrderBucket, toCallOrderRow, toQuestionOrderRow } from './orderRow'

export type OrderTab = OrderBucket | 'all'

/** All that wait for the person's answer, however far down the list they would lie. */
async function collectWaiting(): Promise<ConsultQuestion[]> {
  const [waiting, pageSize] = [[] as ConsultQuestion[], 100]
  for (let page = 1; ; page++) {
    const { items, total } = await questionApi.fetchQuestions({
      answererId: getCurrentUserId(),
      status: 'PENDING',
      page,
      pageSize,
    })
    waiting.push(...items)
    if (!items.length || page * pageSize >= total) return waiting
  }
}

const timeOf = ({ createdAt }: ConsultOrderRow) => readTime(createdAt)?.ms ?? 0

/** Questions and calls in one list. Each source grows and fails by itself; the page fails only with both. */
export function useConsultOrders(circleId: string, firstTab: OrderTab) {
  const tab = ref(firstTab)
  const userId = useViewerId()
  const questions = usePagedList<ConsultQuestion>({
    endsBy: 'total',
    fetcher: (place) =>
      questionApi.fetchMyQuestions({ circleId, participantId: getCurrentUserId(), ...place }),
  })
  const calls = usePagedList<ConsultCall>({
    endsBy: 'total',
    idOf: ({ id }) => id,
    fetcher: ({ page }) => callApi.fetchMyConsultCallPage(page),
  })
  const sources = [questions, calls]

  async function fetchAll() {
    await Promise.all(sources.map(({ refresh }) => refresh()))
    if (sources.every(({ error }) => error.value)) throw new Error('咨询记录加载失败，请重试')
    const waiting = tab.value === 'pending' ? await collectWaiting().catch(() => undefined) : []
    return { waiting: waiting ?? [], lacksWaiting: !waiting }
  }

  const content = usePageContent(fetchAll, undefined, {
    needsAccount: true,
    isEmpty: ({ lacksWaiting }): boolean => !rows.value.length && isComplete.value && !lacksWaiting,
  })

  const rows = computed((): ConsultOrderRow[] => {
    const asked = [...questions.list.value, ...(content.value?.waiting ?? [])]
    return [
      ...asked
        .filter(({ id }, place) => asked.findIndex((one) => one.id === id) === place)
        .map((one) => toQuestionOrderRow(one, userId.value)),
      ...calls.list.value
        .filter((call) => !circleId || call.circleId === circleId)
        .map((one) => toCallOrderRow(one, userId.value)),
    ].sort((one, other) => timeOf(other) - timeOf(one))
  })
  const isComplete = computed(() => sources.every(({ error, hasMore }) => !error.value && !hasMore.value))

  onReachBottom(() => {
    for (const { moreError, loadMore } of sources) if (!moreError.value) void loadMore()
  })

  return { tab, content, questions, calls, rows, isComplete }
}
