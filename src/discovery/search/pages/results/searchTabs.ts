import { getPresentationState, isContentVisible } from '@/core/config/presentation'
import type { SearchResults, SearchTab } from '@/discovery/search/searchResults'

export const searchTabs: { key: SearchTab; label: string; group?: keyof SearchResults }[] = [
  { key: 'all', label: '综合' },
  { key: 'content', label: '内容', group: 'contents' },
  { key: 'course', label: '课程', group: 'courses' },
  { key: 'product', label: '商品', group: 'products' },
  { key: 'circle', label: '圈子', group: 'circles' },
  { key: 'classic', label: '古籍', group: 'classics' },
  { key: 'user', label: '用户', group: 'users' },
]

/** None for the overview, which shows them all. */
export const groupOf = (tab: SearchTab) => searchTabs.find(({ key }) => key === tab)?.group

export const listVisibleSearchTabs = () => searchTabs.filter(({ key }) => isContentVisible(key))

const tabsByOrigin: Partial<Record<string, SearchTab>> = {
  course: 'course',
  mall: 'product',
  shop: 'product',
  circle: 'circle',
  classics: 'classic',
}

/** The tab that a link asks for, else that of the place where the person comes from. */
export function chooseFirstTab(asked?: string, from = ''): SearchTab {
  const find = (wanted?: string) => listVisibleSearchTabs().find(({ key }) => key === wanted)?.key
  return find(asked) ?? find(tabsByOrigin[from]) ?? 'all'
}

/** Without what the server has switched off. */
export function keepVisible({
  contents,
  courses,
  products,
  circles,
  classics,
  users,
}: SearchResults): SearchResults {
  const { moduleVisible, contentVisible, linkVisible } = getPresentationState()
  return {
    contents: contents.filter(({ kind, href }) => contentVisible(kind) && linkVisible(href)),
    courses: moduleVisible('course') ? courses : [],
    products: moduleVisible('mall') ? products : [],
    circles: moduleVisible('circles') ? circles : [],
    classics: moduleVisible('classics') ? classics : [],
    users,
  }
}
