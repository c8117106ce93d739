import { reactive } from 'vue'
import type { GrowthTitle } from '@/account/growth/growth'
import { growthApi } from '@/account/growth/growthApi'
import { profileApi } from '@/account/profile/profileApi'
import { useAction } from '@/core/page/useAction'
import { usePageContent } from '@/core/page/usePageContent'
import { toast } from '@/platform/dialogs'

async function fetchGrowth() {
  const [profile, todayChecked] = await Promise.all([growthApi.getGrowthProfile(), growthApi.hasCheckedIn()])
  return reactive({ ...profile, todayChecked })
}

export function useGrowthCentre() {
  const growth = usePageContent(fetchGrowth, undefined, { needsAccount: true })
  const titles = usePageContent(growthApi.getTitles, [], { needsAccount: true })
  const { busy: isCheckingIn, run: runCheckIn } = useAction()
  const { busy: changingTitle, run: runTitle } = useAction()

  async function checkIn() {
    try {
      const { points, consecutiveDays } = await profileApi.checkIn()
      void toast(`+${points} 积分·连续 ${consecutiveDays} 天`)
    } catch (error) {
      if (!(error as Error).message.includes('今日已签到')) throw error
      void toast('今日已打卡')
    }
    await Promise.all([titles.load(), growth.load()])
  }

  async function wear({ code, name, equipped }: GrowthTitle) {
    await (equipped ? growthApi.unequipTitle() : growthApi.equipTitle(code))
    titles.value = titles.value.map((title) => ({ ...title, equipped: !equipped && title.code === code }))
    if (growth.value) growth.value.equippedTitle = equipped ? null : { code, name }
  }

  return {
    growth,
    titles,
    isCheckingIn,
    changingTitle,
    checkInToday: () => runCheckIn(checkIn, { fallback: '打卡失败' }),
    toggleTitle: (title: GrowthTitle) =>
      runTitle(() => wear(title), {
        key: title.code,
        done: title.equipped ? '已卸下' : '已佩戴',
        fallback: '操作失败',
      }),
  }
}
