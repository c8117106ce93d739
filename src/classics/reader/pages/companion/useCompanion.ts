import { computed, onMounted, ref } from 'vue'
import { membershipApi } from '@/account/membership/membershipApi'
import { classicsApi } from '@/classics/classicsApi'
import { requireSession } from '@/classics/reader/requireSession'
import type { CompanionMessage } from '@/classics/records/aids'
import { useTalk } from '@/content/chat/useTalk'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { useTicket } from '@/core/page/useTicket'
import { getPurchaseAccessToken } from '@/core/purchaseIdentity/identities'
import { confirm, toast } from '@/platform/dialogs'

/** A talk about one chapter. The server remembers it across the chapters of the book, and counts the free questions. */
export function useCompanion(chapterId: string) {
  // Read anew when the page comes back, perhaps from buying the membership.
  const quota = usePageContent(() => membershipApi.getAiQuota(true), undefined, {
    needsAccount: true,
    orGuest: true,
  })
  const isRefused = ref(false)
  const isRestored = ref(false)
  const { busy: isClearing, run } = useAction()
  const takeTicket = useTicket()

  const isUsedUp = computed(() =>
    quota.value ? !quota.value.isMember && quota.value.remaining <= 0 : isRefused.value,
  )

  function countDown(by: number): void {
    if (quota.value) quota.value = { ...quota.value, remaining: Math.max(0, quota.value.remaining - by) }
  }

  const talk = useTalk({
    name: `companion:${chapterId}`,
    isRemembered: true,
    mayAsk() {
      if (chapterId) return !isClearing.value && requireSession('登录后即可与青禾一起读书')
      void toast('缺少章节信息')
      return false
    },
    async answer(question, { history }) {
      const reply = await classicsApi.companionChat(chapterId, question, history)
      if (!reply?.answer?.trim()) throw new Error('伴读未返回内容，请稍后重试。')
      countDown(1)
      return { content: reply.answer, disclaimer: reply.disclaimer }
    },
    describeFailure({ message }) {
      isRefused.value = /已用完|书院会员/.test(message)
      if (isRefused.value) countDown(Infinity)
      return { content: message || 'AI 暂时无法回答，请稍后重试。', isError: !isRefused.value }
    },
  })

  const toMessage = (said: CompanionMessage) => ({
    isSelf: said.role !== 'assistant',
    content:
      (said.chapterId && said.chapterId !== chapterId ? '【其他章节的历史对话】\n' : '') + said.content,
    timestamp: undefined,
  })

  onMounted(async () => {
    if (!chapterId || !getPurchaseAccessToken()) return
    const isValid = takeTicket()
    const memory = await classicsApi.companionSession(chapterId).catch(() => undefined)
    if (!isValid() || !memory?.hasMemory || !memory.messages?.length || talk.messages.length) return
    talk.restart(memory.messages.map(toMessage))
    isRestored.value = true
  })

  /** The page is emptied only when the server has forgotten too. */
  async function clearConversation(): Promise<void> {
    if (talk.isBusy) return toast('请等待本次回答结束后再清空')
    if (!talk.messages.length) return
    const message = isRestored.value
      ? '将清空与本书的全部共读记忆（含历史对话），重新开始。确定吗？'
      : '确定清空当前伴读对话吗？'
    if (!(await confirm({ title: '清空对话', message, isDangerous: true }))) return
    if (!(await run(() => classicsApi.companionReset(chapterId), { fallback: '清空失败，请稍后重试' })))
      return
    takeTicket() // a memory that is still on its way is void
    talk.restart()
    isRestored.value = false
  }

  return { talk, quota, isUsedUp, isRestored, clearConversation }
}
