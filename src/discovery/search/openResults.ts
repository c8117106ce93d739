import { navigate } from '@/core/navigation/navigation'
import { path } from '@/core/server/path'

/** What was pasted may be a whole page, which no address has room for. */
export const toKeyword = (text: string) => [...text.trim()].slice(0, 100).join('')

export function openResults(keyword: string, tab = ''): void {
  navigate(path`/search/result?keyword=${keyword}` + (tab && path`&tab=${tab}`))
}
