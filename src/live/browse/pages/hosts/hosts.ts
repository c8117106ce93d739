import { toNumber } from '@/core/server/sent'
import type { LiveHostItem } from '@/live/service/browseRecords'

export const hostListFilters = [
  { key: 'all', label: '全部' },
  { key: 'live', label: '直播中' },
  { key: 'followed', label: '已关注' },
]

export function filterHosts(hosts: LiveHostItem[], filter: string, search: string): LiveHostItem[] {
  const wanted = search.trim()
  return hosts.filter(
    ({ isLive, name, specialty, tags }) =>
      (filter !== 'live' || isLive) &&
      [name, specialty, ...(tags ?? [])].some((text) => (text ?? '').includes(wanted)),
  )
}

export function explainNoHosts(filter: string, search: string) {
  if (search.trim()) return { title: '没有找到相关主播', desc: '换个关键词再试试' }
  if (filter === 'followed') return { title: '还没有关注主播', desc: '关注喜欢的主播后，会在这里集中展示' }
  return {
    title: filter === 'live' ? '暂时没有主播开播' : '暂无可展示的主播',
    desc: '有新直播时会第一时间出现在这里',
  }
}

const inUnitsOf = (unit: number, sign: string) => (value: unknown) => {
  const count = Math.max(0, Math.floor(toNumber(value)))
  return count < unit ? String(count) : `${Math.round((count * 10) / unit) / 10}${sign}`
}
/** 999, 1k and 1.3k. */
export const formatPeople = inUnitsOf(1000, 'k')
/** 9999 and 1.5w. */
export const formatLikes = inUnitsOf(10_000, 'w')
