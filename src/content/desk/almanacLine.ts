import { getJson } from '@/core/server/requestClient'

interface AlmanacToday {
  lunarDate?: string | null
  riGanZhi?: string | null
  yi?: unknown
  ji?: unknown
}

function nameTwo(activities: unknown): string {
  const list = typeof activities === 'string' ? activities.split(/[\s、,，]+/) : activities
  return (Array.isArray(list) && list.filter(Boolean).slice(0, 2).join(' ')) || '—'
}

/** Undefined when the answer names no day. */
export async function fetchAlmanacLine() {
  const { lunarDate, riGanZhi, yi, ji } = (await getJson<AlmanacToday | null>('/wannianli/today')) ?? {}
  if (!lunarDate && !riGanZhi) return undefined
  const monthAndDay = (lunarDate ?? '').replace(/^[^年]*年(?=.)/, '')
  return { date: `农历${monthAndDay}${riGanZhi ? ` · ${riGanZhi}日` : ''}`, yi: nameTwo(yi), ji: nameTwo(ji) }
}
