import { computed, type Ref, shallowRef } from 'vue'
import {
  type GovernanceConfig,
  type GovernanceSettings,
  toGovernanceConfig,
  toSettings,
} from '@/circles/governance/governance'
import { governanceApi } from '@/circles/governance/governanceApi'
import { useAction } from '@/core/page/useAction'
import { useAccountChange } from '@/core/session/useAccountChange'
import { toastSuccess } from '@/platform/dialogs'

/** What the owner changes lies over what the server has said, until it has been saved. */
export function useSettings(circleId: string, saved: Ref<GovernanceConfig | undefined>) {
  const changes = shallowRef<Partial<GovernanceSettings>>({})
  const config = computed(() => ({ ...(saved.value ?? toGovernanceConfig()), ...changes.value }))
  const { busy, run } = useAction()

  const dropChanges = () => (changes.value = {})
  useAccountChange(dropChanges)

  async function send(): Promise<void> {
    const changed = changes.value
    // The server takes all settings at once, and another manager may have changed the others meanwhile.
    const newest = await governanceApi.fetchGovernanceConfig(circleId)
    const sent = toSettings({ ...newest, ...changed })
    saved.value = await governanceApi.saveSettings(circleId, sent)
    const meanwhile = Object.entries(changes.value).filter(
      ([name, value]) => value !== sent[name as keyof GovernanceSettings],
    )
    changes.value = Object.fromEntries(meanwhile)
    void toastSuccess('圈规设置已保存')
  }

  return {
    config,
    isSaving: computed(() => busy.value !== false),
    change: (more: Partial<GovernanceSettings>) => (changes.value = { ...changes.value, ...more }),
    dropChanges,
    save: () => run(send, { fallback: '保存失败' }),
  }
}
