import { reactive, ref } from 'vue'
import { usePageContent } from '@/core/page/usePageContent'
import { legalDocApi } from './legalDocApi'

/** A published document, with what `AppPage` says while there is none. */
export function useLegalDocument(type: string, unpublished = '协议内容暂未发布') {
  const content = usePageContent(() => legalDocApi.getDoc(type), undefined, { once: true })
  return {
    content,
    empty: unpublished,
    emptyIcon: 'file-text',
    errorText: '加载失败，请重试',
    retryText: '重新加载',
  }
}

/** Agreeing to a document, which is possible once its end has been seen. It lasts as long as the page. */
export function useAgreement(type: string) {
  const isRead = ref(false)
  const isConfirming = ref(false)
  /** The day, as this device writes it; empty before. */
  const confirmedOn = ref('')

  async function confirm() {
    if (!isRead.value || isConfirming.value) return
    isConfirming.value = true
    await legalDocApi.confirm(type)
    confirmedOn.value = new Date().toLocaleDateString()
    isConfirming.value = false
  }

  return reactive({ isRead, isConfirming, confirmedOn, confirm })
}

export type Agreement = ReturnType<typeof useAgreement>
