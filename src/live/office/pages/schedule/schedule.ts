import type { LiveScheduleItem } from '@/live/service/officeRecords'

export const liveStatusBadges = {
  scheduled: { label: '待开播', tone: 'info' },
  live: { label: '直播中', tone: 'brand' },
  completed: { label: '已结束', tone: undefined },
}

const monthNames = ['一', '二', '三', '四', '五', '六', '七', '八', '九', '十', '十一', '十二']

/** "2025-11" is 2025年十一月. */
export const nameMonth = (month: string) =>
  `${month.slice(0, 4)}年${monthNames[Number(month.slice(5)) - 1]}月`

/** "2025-03-08" is 3月8日, in any time zone. */
export const nameDay = (day: string) => day && `${Number(day.slice(5, 7))}月${Number(day.slice(8))}日`

/** By day; a room without one is to begin at once, and comes first. */
export const filterSchedule = (items: LiveScheduleItem[], status: string, search: string, day?: string) =>
  items
    .filter((item) => ['all', item.status].includes(status) && (!day || item.date === day))
    .filter(({ title }) => title.toLowerCase().includes(search.toLowerCase()))
    .sort((one, other) => one.date.localeCompare(other.date))
