import { usePageContent } from '@/core/page/usePageContent'
import { afterSaleApi } from '@/orders/afterSaleApi'
import { usePageQuery } from '@/platform/pageStack/hooks'

/** The after-sale that the page's address names, with what its `AppPage` says in place of it. */
export function useAfterSale() {
  const { id = '' } = usePageQuery()
  const content = usePageContent(() => afterSaleApi.afterSaleDetail(id), undefined, {
    id,
    needsAccount: true,
    keepOnFailure: true,
  })
  return {
    id,
    content,
    texts: { signedOut: '登录后查看售后', missing: id ? '售后单不存在' : '缺少售后ID参数' },
  }
}
