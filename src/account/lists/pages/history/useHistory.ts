import { computed, watch } from 'vue'
import { activityApi } from '@/account/activity/activityApi'
import type { HistoryTargets } from '@/account/activity/history'
import type { KindName } from '@/account/activity/thingKinds'
import { openThing } from '@/account/lists/openThing'
import { usePageContent } from '@/core/page/usePageContent'
import { useTicket } from '@/core/page/useTicket'

/** The days of the history, for a page that opens these kinds. */
export function useHistory(opened: string[]) {
  const days = usePageContent(activityApi.getHistory, [], { needsAccount: true, once: true })
  const total = computed(() => days.value.reduce((sum, { items }) => sum + items.length, 0))
  const takeTicket = useTicket()

  /** Asked for at the first tap, and kept as long as the list. */
  let targets: Promise<HistoryTargets | undefined> | undefined
  const forgetTargets = () => (targets = undefined)
  watch(() => days.value, forgetTargets)

  async function open(recordId: string) {
    const isValid = takeTicket()
    targets ??= activityApi.getHistoryTargets().catch(forgetTargets)
    const target = (await targets)?.get(recordId)
    if (!isValid()) return
    openThing(
      target && opened.includes(target.type) ? { id: target.id, type: target.type as KindName } : undefined,
    )
  }

  return { days, total, open }
}
