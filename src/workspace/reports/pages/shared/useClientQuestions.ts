import { reactive, ref } from 'vue'
import type { RequestError } from '@/core/server/apiAnswer'
import { toast } from '@/platform/dialogs'
import { questionsUsedUp } from '@/workspace/reports/report'
import { type AskedMessage, sharedReportApi } from '@/workspace/reports/sharedReportApi'

const rememberedMessages = 4

export type ClientQuestions = ReturnType<typeof useClientQuestions>

/** What a client asks about their report. `onGone` is told when a question finds it withdrawn. */
export function useClientQuestions(token: string, isSandbox: boolean, onGone: () => void) {
  const messages = ref<AskedMessage[]>([])
  const input = ref('')
  const isAsking = ref(false)
  /** For today; unknown until the server has told. */
  const remaining = ref<number>()

  async function ask() {
    const question = input.value.trim()
    if (!question || isAsking.value) return
    if (isSandbox) return toast('独立沙盒分享仅供阅读，未接通公开助理')
    if (remaining.value === 0) return toast('今日提问次数已用完')

    const history = messages.value.slice(-rememberedMessages)
    messages.value.push({ role: 'user', content: question })
    input.value = ''
    isAsking.value = true
    try {
      const reply = await sharedReportApi.askSharedReport(token, question, history)
      if (!reply) return onGone()
      messages.value.push({ role: 'assistant', content: reply.answer })
      remaining.value = reply.remaining ?? undefined
    } catch (error) {
      const { status, message } = error as RequestError
      if (status === 429 && message.includes(questionsUsedUp)) remaining.value = 0
      messages.value.pop()
      input.value = question
      void toast(message || '暂时没能回答，请稍后重试')
    } finally {
      isAsking.value = false
    }
  }

  return reactive({ messages, input, isAsking, remaining, ask })
}
