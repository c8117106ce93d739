import { onScopeDispose, ref } from 'vue'
import { copyText } from '@/platform/clipboard'
import { toast } from '@/platform/dialogs'

/** Copies, and holds for a moment what was copied, so that its button can say so. */
export function useCopy(holdFor = 2000, failed = '复制失败，请稍后重试') {
  const copied = ref('')
  let timer: ReturnType<typeof setTimeout> | undefined
  onScopeDispose(() => clearTimeout(timer))

  /** Resolves whether it worked. */
  async function copy(text: string): Promise<boolean> {
    try {
      await copyText(text)
    } catch {
      void toast(failed)
      return false
    }
    copied.value = text
    clearTimeout(timer)
    timer = setTimeout(() => {
      copied.value = ''
    }, holdFor)
    return true
  }

  return { copied, copy }
}
