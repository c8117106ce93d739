import { computed, ref } from 'vue'
import type { ReadingHistoryEntry } from '@/classics/records/shelf'
import { getCurrentUserId } from '@/core/session/session'
import { confirm } from '@/platform/dialogs'
import { readStorage, writeStorage } from '@/platform/storage'

const key = () => `classics_history_cleared_at:${getCurrentUserId() || 'guest'}`

/**
 * The server's history is the shelf itself, so clearing it only hides what was read until then. The time is that
 * of the newest entry: the phone's own clock may be wrong.
 */
export function useHistory(entries: () => ReadingHistoryEntry[]) {
  const clearings = ref(0)
  const history = computed(() => {
    void clearings.value // storage tells nobody of a change
    const clearedAt = readStorage<string>(key(), '')
    return entries().filter(({ updatedAt }) => !clearedAt || updatedAt > clearedAt)
  })

  async function clear() {
    const question = { title: '清空历史记录', message: '确定清空全部浏览历史吗？', confirmText: '清空' }
    if (!(await confirm({ ...question, isDangerous: true }))) return
    const times = entries().map(({ updatedAt }) => updatedAt)
    writeStorage(key(), times.sort().at(-1))
    clearings.value++
  }

  return { history, clear }
}
