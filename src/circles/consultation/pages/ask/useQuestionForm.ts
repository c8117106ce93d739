import { computed, ref } from 'vue'
import { openPreview } from '@/circles/browse/links'
import { expertApi } from '@/circles/consultation/expertApi'
import { questionAddress } from '@/circles/consultation/links'
import { leastQuestionPrice } from '@/circles/consultation/pricing'
import { type ConsultQuestion, splitQuestionTitle, toSafeTitle } from '@/circles/consultation/question'
import { type QuestionRequest, questionApi } from '@/circles/consultation/questionApi'
import { useHelpBeforeSending } from '@/content/chat/useHelpBeforeSending'
import { useUploads } from '@/content/uploads/useUploads'
import { redirectPage, useIsOnTop } from '@/core/navigation/navigation'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { useStoredForm } from '@/core/page/useStoredForm'
import { useTicket } from '@/core/page/useTicket'
import { confirm, longToast, toast } from '@/platform/dialogs'

const blank = { title: '', description: '', images: [] as string[], isPublic: true }
const priceChanged = '达人报价已变化，请核对后重新提交'

/** False when the server has handed back an earlier try, whose answer was lost. */
function isAsRequested(asked: ConsultQuestion, request: QuestionRequest): boolean {
  const { title, body } = splitQuestionTitle(asked.question)
  return (
    title === request.questionTitle &&
    body === request.question &&
    asked.isPublic === request.isPublic &&
    asked.images.length === request.images?.length
  )
}

/** A question to one expert, at the price that the server names: the one in the address is never trusted. */
export function useQuestionForm(circleId: string, answererId: string) {
  const hasExpert = Boolean(circleId && answererId)
  const readPricing = () => expertApi.fetchExpertPricing(circleId, answererId)
  const pricing = usePageContent(readPricing, undefined, { id: circleId && answererId, once: true })
  const draft = useStoredForm(`draft:question:${circleId}:${answererId}`, blank)
  const uploads = useUploads()
  const { busy, run } = useAction()
  const maySend = useHelpBeforeSending()
  const isSubmitted = ref(false)
  const takeTicket = useTicket()
  const isOnTop = useIsOnTop()

  const isPriceUnknown = computed(() => pricing.isLoading || Boolean(pricing.error))
  const price = computed(() => (isPriceUnknown.value ? 0 : (pricing.value?.questionPriceCoin ?? 0)))
  const canAsk = computed(() => price.value >= leastQuestionPrice)

  /** The first thing that stands in the way. */
  const obstacle = computed(() => {
    if (!canAsk.value) return isPriceUnknown.value ? '请先确认当前报价' : '请从达人「提问」入口进入'
    if (draft.title.trim().length < 2) return '请填写问题标题'
    if (!draft.description.trim()) return '请填写问题描述'
    return uploads.busy ? '图片上传完成后再提交' : uploads.obstacle
  })

  /** Profiles also offer the questions of circles that the asker has not joined. */
  async function leadToCircle(): Promise<undefined> {
    const question = {
      title: '请先加入圈子',
      message: '加入后再回来提交，已写的内容会保留。',
      confirmText: '了解圈子',
    }
    if (await confirm(question)) openPreview(circleId)
  }

  async function send() {
    const isValid = takeTicket()
    const request: QuestionRequest = {
      circleId,
      answererId,
      questionTitle: toSafeTitle(draft.title.trim()),
      question: draft.description.trim(),
      priceCoin: price.value,
      expectedPriceCoin: price.value,
      isPublic: draft.isPublic,
      images: draft.images,
    }
    const current = await readPricing()
    if (!isValid()) return
    if (current.questionPriceCoin !== request.priceCoin) {
      pricing.value = current
      throw new Error(priceChanged)
    }
    const asked = await questionApi.submitPaidQuestion(request).catch(async (error: Error) => {
      if (error.message.includes('请先加入圈子')) return leadToCircle()
      if (!error.message.includes('报价已变化')) throw error
      await pricing.load()
      throw new Error(priceChanged)
    })
    if (!asked) return
    isSubmitted.value = true
    if (isAsRequested(asked, request)) {
      Object.assign(draft, structuredClone(blank))
      if (!isOnTop()) void toast('提问已送达，可在「我的问答」查看')
    } else {
      const openness = asked.isPublic ? '公开' : '不公开'
      void longToast(`上一次的提问（${openness}）已经送达，本次没有扣费；之后的改动仍留在草稿里`)
    }
    if (isOnTop()) redirectPage(questionAddress(asked.id))
  }

  async function submit() {
    if (busy.value || isSubmitted.value) return
    if (obstacle.value) return toast(obstacle.value)
    if (await maySend(draft.title, draft.description)) await run(send, { fallback: '提交失败' })
  }

  return { hasExpert, pricing, price, canAsk, draft, obstacle, isSubmitting: busy, isSubmitted, submit }
}
