import { getOpenPages } from '@/core/navigation/navigation'
import { usePageId } from '@/platform/pageStack/hooks'
import { wait } from './wait'

/**
 * Leads on from a page once the person has read that it is done, unless they have opened another by then, which would be
 * closed in its place. A form stays busy until then:
 *
 *     const leaveSoon = useLeaveSoon()
 *     void toastSuccess('保存成功')
 *     await leaveSoon(goBackOrHome)
 */
export function useLeaveSoon() {
  const pageId = usePageId()
  return async (leave: () => unknown, timeToRead = 600): Promise<void> => {
    await wait(timeToRead)
    if (getOpenPages().at(-1)?.id === pageId) leave()
  }
}
