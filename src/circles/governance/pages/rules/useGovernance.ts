import { computed } from 'vue'
import { circleApi } from '@/circles/browse/circleApi'
import { describeTemplateOutcome } from '@/circles/governance/governance'
import { governanceApi } from '@/circles/governance/governanceApi'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { useTicket } from '@/core/page/useTicket'
import { toast } from '@/platform/dialogs'
import { useSettings } from './useSettings'

/** Whoever the server gives the configuration may edit; everybody else reads. */
export function useGovernance(circleId: string) {
  const readRules = async () => (await circleApi.fetchCircleRules(circleId)).rules
  const readConfig = () => governanceApi.fetchGovernanceConfig(circleId).catch(() => undefined)
  const content = usePageContent(
    async () => ({ rules: await readRules(), config: await readConfig() }),
    undefined,
    {
      id: circleId,
      needsAccount: true,
      once: true,
    },
  )

  function amend(part: Partial<typeof content.value>): void {
    if (content.value) content.value = { ...content.value, ...part }
  }
  const saved = computed({ get: () => content.value?.config, set: (config) => amend({ config }) })
  const settings = useSettings(circleId, saved)

  const takeTicket = useTicket()
  /** When that fails, the list stays as it is. */
  async function refreshRules(): Promise<void> {
    const isValid = takeTicket()
    const rules = await readRules().catch(() => undefined)
    if (rules && isValid()) amend({ rules })
  }

  const { busy: isApplying, run } = useAction()
  async function apply(): Promise<void> {
    void toast(describeTemplateOutcome(await governanceApi.applyTemplate(circleId)))
    const config = await readConfig()
    if (!config) return
    saved.value = config
    settings.dropChanges()
  }

  return {
    ...settings,
    content,
    canEdit: computed(() => Boolean(saved.value)),
    refreshRules,
    isApplying,
    applyTemplate: () => run(apply, { fallback: '套用失败', reload: refreshRules }),
  }
}
