import { navigate } from '@/core/navigation/navigation'
import { useAction } from '@/core/page/useAction'
import { path } from '@/core/server/path'
import { getAccessToken } from '@/core/session/session'
import { askToSignIn } from '@/core/session/signIn'

export const openReport = (recordId: string) =>
  navigate(path`/pkg-paipan/bazi/ai-report?recordId=${recordId}`)

/**
 * Saves the chart on the server and opens its written report. `loginText` says why that needs an account. Each call
 * saves a record of its own.
 */
export function useChartReport(save: () => Promise<{ id?: string }>, loginText: string) {
  const { busy, run } = useAction()

  async function open(): Promise<void> {
    if (!getAccessToken()) return askToSignIn(loginText)
    await run(async () => {
      const { id } = await save()
      if (!id) throw new Error('生成失败，请稍后重试')
      openReport(id)
    })
  }

  return { isPreparing: busy, open }
}
