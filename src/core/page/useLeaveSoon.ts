import { useIsOnTop } from '@/core/navigation/navigation'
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
  const isOnTop = useIsOnTop()
  return async (leave: () => unknown, timeToRead = 600): Promise<void> => {
    await wait(timeToRead)
    if (isOnTop()) leave()
  }
}
