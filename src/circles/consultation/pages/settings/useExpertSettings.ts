import { ref } from 'vue'
import { circleApi } from '@/circles/browse/circleApi'
import { isExpertRole } from '@/circles/browse/roles'
import { expertApi } from '@/circles/consultation/expertApi'
import type { Prices } from '@/circles/consultation/pricing'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { getCurrentUserId } from '@/core/session/session'
import { chooseAction, toast, toastSuccess } from '@/platform/dialogs'
import { pickPricingValue } from './pickPricingValue'

/** One's own prices in one circle at a time. What is not saved goes when another circle is chosen. */
export function useExpertSettings(firstCircleId: string) {
  const wantedId = ref(firstCircleId)
  const { busy, run } = useAction()

  async function fetchSettings() {
    const circles = (await circleApi.fetchMyCircleMemberships())
      .filter(({ rawRole }) => isExpertRole(rawRole))
      .map(({ id, name }) => ({ id, name: name || '未命名圈子' }))
    const circle = circles.find(({ id }) => id === wantedId.value) ?? circles.at(0)
    if (!circle) return null
    const { role, ...prices } = await expertApi.fetchExpertPricing(circle.id, getCurrentUserId())
    return { circles, circle, role, prices }
  }
  const settings = usePageContent(fetchSettings, undefined, {
    needsAccount: true,
    once: true,
    keepOnFailure: true,
    filters: () => wantedId.value,
  })

  async function switchCircle() {
    if (!settings.value || busy.value) return
    const { circles, circle } = settings.value
    const chosen = await chooseAction(circles.map(({ name }) => name))
    if (chosen !== undefined && circles[chosen].id !== circle.id) wantedId.value = circles[chosen].id
  }

  async function change(field: keyof Prices) {
    if (busy.value) return
    const value = await pickPricingValue(field)
    if (value !== undefined && settings.value)
      settings.value = { ...settings.value, prices: { ...settings.value.prices, [field]: value } }
  }

  async function save() {
    if (!settings.value) return
    const { circle, prices } = settings.value
    if (prices.questionTimeoutHours < 1 || prices.questionTimeoutHours > 720)
      return toast('响应时限需在 1-720 小时')
    await run(
      async () => {
        await expertApi.saveExpertPricing(circle.id, prices)
        void toastSuccess('已保存，立即生效')
        await settings.load()
      },
      { fallback: '保存失败' },
    )
  }

  return { settings, isSaving: busy, switchCircle, change, save }
}
