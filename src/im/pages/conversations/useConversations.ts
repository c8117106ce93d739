import { useAction } from '@/core/page/useAction'
import { usePolledContent } from '@/core/page/usePolledContent'
import { removeChatDraft } from '@/im/chatDrafts'
import { type Conversation, toConversations } from '@/im/conversation'
import { getMode, type ImMode, pollPauses } from '@/im/service/capabilities'
import { getChatSdkClient } from '@/im/service/chatSdkClient'
import { imApi } from '@/im/service/imApi'
import { setAtOnce } from '@/im/setAtOnce'
import { chooseAction, confirm } from '@/platform/dialogs'

export function useConversations() {
  let mode: ImMode = 'FALLBACK'
  const { run } = useAction()

  const inbox = usePolledContent(
    async () => {
      mode = await getMode(true)
      return imApi.getConversations()
    },
    { pause: () => pollPauses[mode], describeFailure: () => '暂时无法加载私信，请稍后重试' },
  )

  getChatSdkClient().onConversationsUpdated((sent) => {
    if (inbox.isActive() && mode === 'TENCENT') inbox.change(toConversations(sent))
  })

  function turn(
    conversation: Conversation,
    flag: 'isPinned' | 'isMuted',
    send: (isOn: boolean) => Promise<void>,
  ) {
    const show = (isOn: boolean) =>
      inbox.change(inbox.value?.map((one) => (one.id === conversation.id ? { ...one, [flag]: isOn } : one)))
    return run(() => setAtOnce(!conversation[flag], show, send), { fallback: '操作失败，请重试' })
  }

  async function remove({ id, targetId, targetName }: Conversation) {
    const message = `确定要删除与"${targetName}"的会话吗？聊天记录将被清空且无法恢复。`
    if (!(await confirm({ title: '删除会话', message, confirmText: '删除', isDangerous: true }))) return
    if (!(await run(() => imApi.deleteConversation(id), { fallback: '删除失败，请重试' }))) return
    removeChatDraft(targetId)
    inbox.change(inbox.value?.filter((one) => one.id !== id))
  }

  async function offerActions(one: Conversation) {
    const chosen = await chooseAction(
      [
        one.isPinned ? '取消置顶' : '置顶聊天',
        one.isMuted ? '取消免打扰' : '消息免打扰',
        { name: '删除会话', isDangerous: true },
      ],
      one.targetName,
    )
    if (!inbox.value?.some(({ id }) => id === one.id)) return // it has gone while the sheet was open
    if (chosen === 0) await turn(one, 'isPinned', (isOn) => imApi.pinConversation(one.id, isOn))
    if (chosen === 1) await turn(one, 'isMuted', (isOn) => imApi.muteConversation(one, isOn))
    if (chosen === 2) await remove(one)
  }

  return { inbox, offerActions }
}
