import { copyText } from '@/platform/clipboard'
import { toast } from '@/platform/dialogs'

/**
 * Copies, and says so in a message; `useCopy` has the button say it. Resolves whether it worked. A promised text that never
 * comes says why.
 */
export async function copyAndTell(
  text: string | Promise<string>,
  done: string,
  failed = '复制失败，请稍后重试',
): Promise<boolean> {
  const isCopied = await copyText(text).then(
    () => true,
    () => false,
  )
  const tell = (words: string) => void toast(words)
  if (isCopied) tell(done)
  else
    await Promise.resolve(text).then(
      () => tell(failed),
      ({ message }: Error) => tell(message),
    )
  return isCopied
}
