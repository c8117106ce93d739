import { computed, onScopeDispose, ref, shallowRef } from 'vue'
import type { BotQuota } from '@/agents/bot'
import { botApi } from '@/agents/botApi'
import { type AgentDetail, botChatApi } from '@/agents/talk/botChatApi'
import { countOneUse, describeQuota } from '@/agents/talk/quotaTexts'
import { takeQuestion } from '@/agents/talk/takeQuestion'
import { prepareUsageTicket, type UsageTicketHandle } from '@/agents/talk/usageTicket'
import { agentThemeCopy } from '@/content/agents/agentThemeTexts'
import { routeQuestionToAgent } from '@/content/chat/handOff'
import type { TalkMessage } from '@/content/chat/talkMessage'
import { type Talk, type Turn, useTalk, welcomeId } from '@/content/chat/useTalk'
import { usePageContent } from '@/core/page/usePageContent'
import { useTicket } from '@/core/page/useTicket'
import { wait } from '@/core/page/wait'
import { getPurchaseIdentityKey } from '@/core/purchaseIdentity/identities'
import { getAccessToken, onSessionChange } from '@/core/session/session'
import { askToSignIn } from '@/core/session/signIn'
import { analytics } from '@/core/shell/analytics'
import { toast } from '@/platform/dialogs'
import { onPageHide, onPageShow } from '@/platform/pageStack/hooks'
import type { Birth } from './birth'

export interface AgentChatMessage extends TalkMessage {
  /** Of an answer: the request that asked for it, which is looked up before its question is asked again. */
  requestId?: string
  /** Of a question that the birth form has written. */
  birth?: Birth
}

/** The conversation that the address names, or else the latest one with this agent. */
async function fetchConversation(agentId: string, named?: string) {
  if (!getAccessToken()) return { id: '', messages: [] }
  const id =
    named ||
    (await botChatApi.getHistory(true)).find(({ botConfigId }) => botConfigId === agentId)?.conversationId
  return { id: id ?? '', messages: id ? await botChatApi.getChatHistory(agentId, id, true) : [] }
}

/** A talk with one agent, whose questions are counted and may cost coins. Nothing is sent before its past is back. */
export function useAgentChat(agentId: string, conversationId?: string) {
  const history = ref<'loading' | 'ready' | 'error'>('loading')
  const quota = shallowRef<BotQuota>()
  const answered = ref(0)
  const isPackageOffered = ref(false)
  /** Why the page can only be left. */
  const deadEnd = ref('')
  const takeHistoryTicket = useTicket()
  const takeQuotaTicket = useTicket()
  let identity = getPurchaseIdentityKey()
  /** Of the question that has no answer yet. */
  let inFlight: UsageTicketHandle | undefined

  const agent = usePageContent(
    () => {
      const detail = botChatApi.getDetail(agentId)
      void restoreHistory(detail)
      return detail
    },
    undefined,
    { id: agentId, once: true },
  )
  const copy = computed(() => agentThemeCopy(agent.value ?? {}))

  async function restoreHistory(detail?: Promise<AgentDetail>) {
    const isValid = takeHistoryTicket()
    history.value = 'loading'
    const conversation = fetchConversation(agentId, conversationId).catch(() => undefined)
    const shown = detail ? await detail.catch(() => undefined) : agent.value
    if (!shown || !isValid()) return
    talk.restart([{ id: welcomeId, content: agentThemeCopy(shown).welcome }])
    const found = await conversation
    if (!isValid()) return
    history.value = found ? 'ready' : 'error'
    if (!found) return
    botChatApi.clearConversation(agentId)
    botChatApi.setConversation(agentId, found.id)
    if (found.messages.length) talk.restart(found.messages)
  }

  /** The server has written an answer that was lost on its way: it is shown above the `outcome` of its request. */
  async function bringLostAnswer(outcome: string) {
    const isValid = takeHistoryTicket()
    const found = await fetchConversation(agentId, conversationId).catch(() => undefined)
    const lost = found?.messages.at(-1)?.content
    const isShown = talk.messages.some(({ content }) => content === lost)
    if (!isValid() || talk.isBusy || !found || !lost || isShown) return
    botChatApi.setConversation(agentId, found.id)
    talk.restart([...found.messages, { content: outcome, isError: true }])
  }

  async function loadQuota() {
    const isValid = takeQuotaTicket()
    const loaded = await botApi.getQuota(agentId, true).catch(() => undefined)
    if (isValid()) quota.value = loaded
  }

  function mayAsk(): boolean {
    if (deadEnd.value) return false
    if (!identity) void askToSignIn('登录后即可向智能体提问')
    else if (history.value === 'loading') void toast('正在恢复历史会话，请稍候')
    else if (history.value === 'error') void toast('历史会话尚未恢复，请先重试')
    else return true
    return false
  }

  async function answer(query: string, { answer, failed, isCurrent }: Turn<AgentChatMessage>) {
    answer.requestId = failed?.requestId
    const ticket = await prepareUsageTicket(agentId, failed?.requestId)
    const { requestId } = ticket
    answer.requestId = requestId
    inFlight = ticket
    try {
      await wait(600)
      const question = { query, requestId, billingRevision: quota.value?.billingRevision }
      const reply = await botChatApi.sendMessage(agentId, question, isCurrent, ticket.markDispatched)
      ticket.complete()
      answered.value++
      quota.value &&= countOneUse(quota.value)
      analytics.custom('agent_reply_completed', { agentId, hasRecommendation: Boolean(reply.recommendation) })
      return {
        content: reply.content || '（未返回内容）',
        disclaimer: reply.disclaimer,
        recommendation: reply.recommendation,
      }
    } finally {
      ticket.cancelBeforeDispatch()
      if (inFlight === ticket) inFlight = undefined
      if (isCurrent()) void loadQuota()
    }
  }

  function describeFailure({ message }: Error, { question, failed }: Turn<AgentChatMessage>) {
    analytics.custom('agent_reply_failed', { agentId })
    const isUsedUp = message.includes('追问次数已用完')
    const isClosed = /原请求已(完成|释放)/.test(message)
    if (!isUsedUp && !isClosed) return message || '回复失败了，请稍后核对原请求'
    const timesAsked = talk.messages.filter(({ isSelf, content }) => isSelf && content === question).length
    const isAnswered = message.includes('原请求已完成') && (failed?.requestId || timesAsked > 1)
    // A question that has not been answered goes back into the field, to be sent as a new one.
    if (!isAnswered) talk.draft ||= question
    isPackageOffered.value = isUsedUp
    if (isUsedUp) return undefined
    if (message.includes('原请求已完成')) void bringLostAnswer(message)
    void loadQuota()
    return { content: message, failedQuery: undefined }
  }

  const talk: Talk<AgentChatMessage> = useTalk({
    name: `agent:${agentId}`,
    isRemembered: true,
    mayAsk,
    answer,
    describeFailure,
    handOff: (question) => routeQuestionToAgent(question, copy.value.theme.key, agent.value?.name),
    reveal: { characters: 3, every: 25 },
  })

  takeQuestion(talk.offer)

  function clearContext() {
    if (talk.isBusy || !mayAsk()) return
    botChatApi.clearConversation(agentId)
    talk.restart([{ id: welcomeId, content: `对话已重置。\n\n${copy.value.welcome}` }])
  }

  /** Whatever is on its way is no longer waited for. */
  function letGo() {
    inFlight?.cancelBeforeDispatch()
    talk.stop()
  }

  onPageShow(() => deadEnd.value || loadQuota())
  onPageHide(() => {
    if (inFlight) deadEnd.value = '本次回答结果待核，请返回后重新进入查看历史，勿重复发送'
    letGo()
  })
  const stopListening = onSessionChange(() => {
    const before = identity
    identity = getPurchaseIdentityKey()
    // A visitor who signs in has nothing here yet, and goes on with the question in the field.
    if (!before || before === identity) return
    deadEnd.value = '账号已变化，请返回后重新进入'
    letGo()
  })
  onScopeDispose(() => {
    stopListening()
    letGo()
  })

  const quotaTexts = computed(() =>
    describeQuota(quota.value, (agent.value?.freeQuota ?? 0) - answered.value),
  )
  return {
    agent,
    copy,
    talk,
    history,
    quota,
    quotaTexts,
    deadEnd,
    isPackageOffered,
    restoreHistory,
    loadQuota,
    clearContext,
  }
}
