import { reactive, toRefs, watch } from 'vue'
import { useTicket } from '@/core/page/useTicket'
import { failureText } from '@/core/server/apiAnswer'
import { postForResult } from '@/core/server/requestClient'

type TermQuestion = { mode: 'poem' } | { mode: 'health'; question: string; constitution?: string }

/** Asks the AI about a term, one question at a time. An answer never stands under another term than its own. */
export function useTermAnswer(termName: () => string) {
  const blank = { answer: '', error: '', isAsking: false }
  const state = reactive({ ...blank })
  const takeTicket = useTicket()
  let newest: (() => boolean) | undefined

  async function ask(question: TermQuestion): Promise<void> {
    if (state.isAsking) return
    const isValid = takeTicket()
    newest = isValid
    Object.assign(state, blank, { isAsking: true })
    try {
      const { text } = await postForResult<{ text: string }>('/solar-term/ai', {
        ...question,
        jieqi: termName(),
      })
      if (isValid()) state.answer = text
    } catch (failure) {
      if (isValid()) state.error = failureText(failure, '服务暂不可用')
    }
    if (newest === isValid) state.isAsking = false
  }

  watch(termName, () => {
    newest = takeTicket()
    Object.assign(state, blank)
  })

  return { ...toRefs(state), ask }
}
