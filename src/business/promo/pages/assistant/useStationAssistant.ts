import { ref, watch } from 'vue'
import {
  clearAssistantSession,
  fetchAssistantSession,
  sendAssistantChat,
} from '@/business/promo/assistantApi'
import { useTalk } from '@/content/chat/useTalk'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { toast } from '@/platform/dialogs'
import { readStorage, removeStorage, writeStorage } from '@/platform/storage'
import {
  isWritten,
  restoreMessages,
  type StationAssistantMessage,
  stationAssistantConfig,
} from './assistantMessages'

const conversationKey = 'station_assistant_conversation_id'

/** The server keeps the conversation, the device only its id. */
export function useStationAssistant() {
  const conversationId = ref('')
  const isConfirming = ref(false)
  const { busy: isClearing, run } = useAction()

  function remember(id: unknown) {
    if (!isWritten(id)) return
    conversationId.value = id.trim()
    writeStorage(conversationKey, conversationId.value)
  }

  const talk = useTalk<StationAssistantMessage>({
    name: 'station',
    isRemembered: true,
    welcome: () => stationAssistantConfig.welcomeMessage,
    async answer(question) {
      const {
        content,
        disclaimer,
        conversationId: id,
      } = await sendAssistantChat(question, conversationId.value)
      remember(id)
      if (!isWritten(content)) throw new Error('AI 没有返回有效内容，请重新发送。')
      return { content, disclaimer }
    },
    describeFailure: ({ message }) => ({
      content: '本次回复未能完成。',
      errorMessage: message.trim() || '网络连接失败，请稍后重试。',
    }),
  })

  async function restore() {
    conversationId.value = ''
    remember(readStorage(conversationKey))
    if (!conversationId.value) return []
    const session = await fetchAssistantSession(conversationId.value).catch(({ message }: Error) => {
      throw new Error(message.trim() || '无法恢复上次对话，请检查网络后重试。')
    })
    remember(session.conversationId)
    return restoreMessages(session)
  }
  const restored = usePageContent(restore, undefined, { needsAccount: true, once: true })
  watch(
    () => restored.value,
    (messages) => talk.restart(messages),
  )

  function askToClear() {
    if (talk.isBusy) return
    if (conversationId.value) isConfirming.value = true
    else void toast('暂无可清空的对话')
  }

  async function forget() {
    await clearAssistantSession(conversationId.value)
    conversationId.value = ''
    removeStorage(conversationKey)
    talk.restart()
    isConfirming.value = false
  }
  const clear = () => run(forget, { done: '对话已清空', fallback: '清空失败，请稍后重试。' })

  return { talk, restored, conversationId, isConfirming, isClearing, askToClear, clear }
}
