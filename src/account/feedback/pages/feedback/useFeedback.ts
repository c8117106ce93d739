import { ref, watch } from 'vue'
import { loadAfterSales, needPurchaseLocator, sendAfterSales } from '@/account/feedback/afterSales'
import type { FeedbackForm, FeedbackTicket, FeedbackType } from '@/account/feedback/feedback'
import { feedbackApi } from '@/account/feedback/feedbackApi'
import { formatLedgerTime } from '@/account/feedback/purchaseRecord'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { useStoredForm } from '@/core/page/useStoredForm'
import { useTicket } from '@/core/page/useTicket'
import { sendOrFind } from '@/core/server/sendOrFind'
import { useAccountChange } from '@/core/session/useAccountChange'
import { getPurchaseOwner, type PurchaseRecord, type SupportAttempt } from '@/payments/apple/purchaseOwner'
import type { Query } from '@/platform/pageStack/address'
import { removeStorage } from '@/platform/storage'

interface Desk {
  types: FeedbackType[]
  tickets: FeedbackTicket[]
  purchase?: PurchaseRecord
  attempt?: SupportAttempt
  isGuest?: boolean
}

const blankForm = (): FeedbackForm => ({ type: '', content: '', contact: '', images: [] })

/** Ordinary feedback of an account or, when the address speaks of purchases, after-sales for whoever owns them. */
export function useFeedback(query: Query) {
  const { purchaseKind, purchaseId, source, reference } = query
  const isHistoryOnly = query.purchaseHistory === '1'
  const isAfterSales = isHistoryOnly || Boolean(purchaseKind || purchaseId)
  const isSandbox = query.scope === 'SANDBOX'
  const findLocator = () => needPurchaseLocator(purchaseKind, purchaseId)

  async function fetchFeedback(): Promise<Desk> {
    const [types, tickets] = await Promise.all([
      feedbackApi.getFeedbackTypes(),
      feedbackApi.getFeedbackHistory(),
    ])
    return { types, tickets }
  }

  async function fetchAfterSales(): Promise<Desk> {
    const locator = isHistoryOnly ? undefined : findLocator()
    const owner = getPurchaseOwner(isSandbox)
    const [types, { records, ...rest }] = await Promise.all([
      feedbackApi.getFeedbackTypes(),
      loadAfterSales(owner, locator),
    ])
    const tickets = records.map((record) => ({
      ...record,
      title: types.find(({ id }) => id === record.type)?.label ?? '订单反馈',
      time: formatLedgerTime(record.createdAt),
    }))
    return { types, tickets, ...rest, isGuest: owner.guest }
  }

  const desk = usePageContent(isAfterSales ? fetchAfterSales : fetchFeedback, undefined, {
    needsAccount: !isAfterSales,
  })
  const tab = ref(isHistoryOnly || query.tab === 'history' ? 'history' : 'submit')

  const draftKey = `draft:feedback-form:${purchaseId ?? reference ?? source ?? ''}`
  const form = useStoredForm(draftKey, {
    ...blankForm(),
    type: query.type ?? (isAfterSales ? 'complaint' : ''),
    content: source ? `关于${source}${reference ? `（${reference}）` : ''}，我需要投诉/反馈：` : '',
  })

  const isSent = ref(false)
  /** Names the ticket of a purchase to customer service. */
  const locatorCode = ref('')

  function showSent(code = '') {
    isSent.value = true
    locatorCode.value = code
    Object.assign(form, blankForm())
    removeStorage(draftKey)
  }
  // What was sent earlier is told only while nothing new is being written.
  watch(
    () => desk.value?.attempt?.id,
    (code) => {
      const sent = desk.value?.tickets.find(({ id }) => id === code)
      const draft = form.content.trim()
      if (!code || (draft && draft !== sent?.content.trim())) return
      showSent(code)
    },
  )

  useAccountChange(() => {
    isSent.value = false
    void desk.load()
  })

  async function sendFeedback({ type, content, contact, images }: FeedbackForm) {
    await sendOrFind(
      { feedback: content },
      () => feedbackApi.submitFeedback(type, content, contact, images).then(() => true),
      async () => (await feedbackApi.getFeedbackHistory()).some((one) => one.content === content.trim()),
    )
    return ''
  }

  const { busy, run } = useAction()
  const takeTicket = useTicket()

  async function send() {
    const isValid = takeTicket()
    try {
      const code = isAfterSales
        ? await sendAfterSales(getPurchaseOwner(isSandbox), findLocator(), form)
        : await sendFeedback(form)
      if (isValid()) showSent(code)
    } finally {
      if (isValid() && (isSent.value || isAfterSales)) void desk.load()
    }
  }

  return {
    isAfterSales,
    isSandbox,
    desk,
    tab,
    form,
    isSent,
    locatorCode,
    busy,
    submit: () => run(send, { fallback: '提交失败' }),
  }
}
