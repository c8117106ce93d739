import { copyText } from '@/platform/clipboard'
import { toast } from '@/platform/dialogs'

/** Copies, and says so in a message; `useCopy` has the button say it. Resolves whether it worked. */
export async function copyAndTell(
  text: string,
  done: string,
  failed = '复制失败，请稍后重试',
): Promise<boolean> {
  const isCopied = await copyText(text).then(
    () => true,
    () => false,
  )
  void toast(isCopied ? done : failed)
  return isCopied
}
