import { addPersonalData, ownRecords } from '@server/base/personalData'
import { daysAgo, keep } from '@server/base/records'
import { readCatalogue, searchCatalogue } from '@server/catalogue/catalogue'
import { findLines, searchedTypes } from './hits'

/** The newest first; a person has each keyword once. */
const history = keep((): { userId: string; keyword: string; createdAt: string }[] => [])
const ownHistory = ownRecords(history)
addPersonalData('profile', '搜索历史', ownHistory)

export const listHistory = (userId: string) => history.records.filter((entry) => entry.userId === userId)

export const clearHistory = ownHistory.erase

export function saveHistory(userId: string, keyword: string): void {
  const others = history.records.filter((entry) => entry.userId !== userId || entry.keyword !== keyword)
  history.records = [{ userId, keyword, createdAt: daysAgo(0) }, ...others]
}

/** What the editors let stand on the list: nobody's own keyword is ever shown to others. */
const topics = [
  '论语',
  '八字',
  '道德经',
  '周易',
  '节气',
  '茶',
  '风水',
  '诗经',
  '黄帝内经',
  '紫微',
  '古琴',
  '苏轼',
]

/** A topic is as hot as what it finds, and as the people who look for it. */
export const listHotWords = () =>
  topics
    .map((keyword) => {
      const heat = searchCatalogue(keyword, searchedTypes).reduce((sum, hit) => sum + hit.heat, 0)
      const searches = history.records.filter((entry) => entry.keyword === keyword).length
      return { keyword, count: Math.round(heat / 5) + searches }
    })
    .filter(({ count }) => count > 0)
    .sort((one, other) => other.count - one.count)

/** Titles, names and tags that hold what has been typed, those that begin with it first; then lines of the library. */
export async function suggest(typed: string): Promise<string[]> {
  const wanted = typed.toLowerCase()
  if (!wanted) return []
  const place = (text: string) => text.toLowerCase().indexOf(wanted)
  const names = readCatalogue(searchedTypes)
    .flatMap(({ entry, paragraphs }) => [
      entry.title,
      ...paragraphs.filter((text) => /^\p{L}{2,6}$/u.test(text)),
    ])
    .filter((text) => place(text) >= 0)
    .sort((one, other) => Math.sign(place(one)) - Math.sign(place(other)) || one.length - other.length)
  const clauses = (typed.length > 1 ? await findLines(typed) : [])
    .flatMap(({ text }) => text.match(/\p{sc=Han}+/gu) ?? [])
    .filter((clause) => clause.startsWith(typed) && clause.length >= 4 && clause.length <= 12)
  return [...new Set([...names, ...clauses])].filter((text) => text !== typed)
}
