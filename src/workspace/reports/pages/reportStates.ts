import { goBackOrHome } from '@/core/navigation/navigation'
import type { PageContent } from '@/core/page/usePageContent'

/** For the `AppPage` of one report: its content, and what is said without it. `wayIn` is for an address without an id. */
export const reportStates = <Value>(id: string, content: PageContent<Value>, wayIn: string) => ({
  content: id ? content : undefined,
  errorTitle: '加载失败',
  errorText: '网络异常或报告不存在，请重试',
  retryText: '重新加载',
  ...(id
    ? { signedOut: '登录后查看你的报告' }
    : { emptyTitle: '缺少报告参数', empty: wayIn, emptyAction: '返回上一页', onEmptyAction: goBackOrHome }),
})
