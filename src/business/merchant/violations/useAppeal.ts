import { askForText, forgetText } from '@/business/merchant/office/askForText'
import { useAction } from '@/core/page/useAction'
import { toastSuccess } from '@/platform/dialogs'
import { appealViolation } from './violationApi'

/** Asks for the reason and appeals. `busy` is the violation's id meanwhile; a page with other actions shares its own. */
export function useAppeal(reload: () => Promise<void>, { busy, run } = useAction()) {
  async function askAndSend(id: string) {
    if (busy.value) return
    const question = { title: '提交申诉', placeholder: '请输入申诉理由…' }
    const reason = await askForText(`appeal:${id}`, question, '请输入申诉理由')
    if (!reason) return
    const send = async () => {
      await appealViolation(id, reason)
      forgetText(`appeal:${id}`)
      void toastSuccess('申诉已提交')
    }
    await run(send, { key: id, fallback: '提交失败', reload })
  }

  /** A second tap must not queue a second question. */
  const asking = useAction()
  return { busy, appeal: (id: string) => asking.run(() => askAndSend(id)) }
}
