import { useAction } from '@/core/page/useAction'
import { confirm, toastSuccess } from '@/platform/dialogs'
import { bountyApi } from './bountyApi'

const actions = {
  settle: { title: '采纳并解付赏金', confirmText: '确认采纳', fallback: '采纳失败' },
  refund: { title: '撤销悬赏', confirmText: '确认撤销', fallback: '退款失败' },
}

/** The two ways in which an asker ends a bounty, one at a time. `busy` is the id of the question. */
export function useAskerActions(reload: () => Promise<void>) {
  const { busy, run } = useAction()
  let isAsking = false

  async function act(action: keyof typeof actions, id: string, message: string, done: string) {
    if (busy.value || isAsking) return
    const { fallback, ...question } = actions[action]
    isAsking = true
    const isAgreed = await confirm({ ...question, message }).catch(() => false)
    isAsking = false
    if (!isAgreed) return
    const send = async () => {
      await bountyApi[action](id)
      void toastSuccess(done)
      await reload()
    }
    // A refusal mostly means that the question has moved on meanwhile.
    if (!(await run(send, { key: id, fallback }))) await reload()
  }

  return {
    busy,
    adopt: (id: string, message: string, done: string) => act('settle', id, message, done),
    withdraw: (id: string, message: string) => act('refund', id, message, '已撤销，赏金已退回'),
  }
}
