import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import { classicsCategories } from '@/classics/library/tables'

/** What people have found books with, the newest first. */
const searches = keep((): { userId: string; keyword: string; createdAt: string }[] => [])

addPersonalData('profile', 'classicSearches', ownRecords(searches))

export const listSearches = (userId?: string): string[] =>
  searches.records
    .filter((search) => search.userId === userId)
    .map(({ keyword }) => keyword)
    .slice(0, 10)

/** The library's home asks in the same way for the books of a kind. */
const kinds = new Set(classicsCategories.map(({ name }) => name))

/** The app asks at each letter that is typed, so a word takes the place of its own beginning, and keeps it. */
export function noteSearch(userId: string, keyword: string): void {
  const own = listSearches(userId)
  if (kinds.has(keyword) || own.some((known) => known !== keyword && known.startsWith(keyword))) return
  const others = searches.records.filter((one) => one.userId !== userId || !keyword.startsWith(one.keyword))
  searches.records = [{ userId, keyword, createdAt: daysAgo(0) }, ...others]
}
