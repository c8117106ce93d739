import { ref } from 'vue'
import { competitionApi } from '@/competitions/competitionApi'
import { links } from '@/competitions/links'
import { goBackOr, redirectPage } from '@/core/navigation/navigation'
import { useLeaveSoon } from '@/core/page/useLeaveSoon'
import { useTicket } from '@/core/page/useTicket'
import { toast, toastSuccess, withLoadingMask } from '@/platform/dialogs'
import { toAnswer } from './answerDraft'
import { isHandedIn, modeTexts, type Sitting } from './sitting'
import { useDrafts } from './useDrafts'

/** The answers to a paper, and the ways in which it is left. */
export function usePaper(sitting: Sitting) {
  const { id, roundId, registrationId, questions, isTextWorks, deadline } = sitting
  const texts = isTextWorks ? modeTexts.works : modeTexts.quiz
  const isSubmitting = ref(false)
  const takeTicket = useTicket()
  const leaveSoon = useLeaveSoon()
  const { drafts, unsaved, keepDrafts, dropDrafts, compareWithServer } = useDrafts(sitting)

  const showResults = () => redirectPage(links.score(id, roundId))

  function send() {
    const seconds = Math.max(1, Math.round((Date.now() - sitting.startedAt) / 1000))
    const duration = Math.max(1, Math.round(seconds / questions.length))
    const answers = questions.map((question, index) => ({
      questionId: question.id,
      answer: toAnswer(question, drafts.value[index]),
      duration,
    }))
    return competitionApi.batchSubmit(roundId, { registrationId, answers })
  }

  async function handIn(): Promise<void> {
    if (isTextWorks && Date.now() >= deadline) return toast('作品提交已截止，当前修改尚未提交')
    if (isSubmitting.value) return
    if (!registrationId) return toast('缺少报名信息')
    isSubmitting.value = true
    keepDrafts()
    const isValid = takeTicket()
    try {
      await compareWithServer()
      await withLoadingMask(send(), texts.sending)
    } catch (error) {
      const { message } = error as Error
      isSubmitting.value = false
      // In another tab, or before an answer was lost: that paper counts, and this one can never be handed in.
      if (isHandedIn(message) && isValid()) {
        dropDrafts()
        showResults()
      }
      return toast(message || '交卷失败，请重试')
    }
    dropDrafts()
    void toastSuccess(texts.done)
    await leaveSoon(showResults)
  }

  function endTime() {
    if (isSubmitting.value) return
    void toast(isTextWorks ? '提交已截止，已提交作品可在成绩页查看' : '时间到，自动交卷')
    if (!isTextWorks) void handIn()
  }

  function giveUp() {
    dropDrafts()
    goBackOr(links.detail(id))
  }

  return { texts, drafts, unsaved, isSubmitting, handIn, endTime, giveUp, showResults }
}
