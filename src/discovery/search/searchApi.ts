import { formatCount } from '@/core/format'
import { path } from '@/core/server/path'
import { deleteJson, getJson, getJsonSilent, postJsonSilent } from '@/core/server/requestClient'
import { toList } from '@/core/server/sent'
import { readSearchResults, type SearchAnswer, type SearchResults, type SearchTab } from './searchResults'

export interface HotKeyword {
  keyword: string
  /** As it is shown. */
  count: string
  hot: boolean
}

interface ServerKeyword {
  keyword?: string
  count?: number
  _count?: { keyword?: number }
}

export const searchPageSize = 20

export const searchApi = {
  async search(keyword: string, tab: SearchTab = 'all', page = 1): Promise<SearchResults> {
    const words = keyword.trim()
    if (!words) return readSearchResults()
    const type = tab === 'all' ? '' : path`&type=${tab}`
    return readSearchResults(
      await getJson<SearchAnswer | null>(
        path`/search?q=${words}&page=${page}&pageSize=${searchPageSize}` + type,
      ),
    )
  },

  async aiSummary(query: string, results: { title: string; content: string }[]): Promise<string> {
    const body = { query, results: results.slice(0, 10) }
    return (await postJsonSilent<{ summary?: string } | null>('/search/ai/summary', body))?.summary ?? ''
  },

  async getHot(limit = 10): Promise<HotKeyword[]> {
    return toList(await getJson<ServerKeyword[] | null>(path`/search/hot?limit=${limit}`)).map(
      ({ keyword = '', count, _count }, place) => ({
        keyword,
        count: formatCount(Math.max(0, count ?? _count?.keyword ?? 0)),
        hot: place < 3,
      }),
    )
  },

  /** Never rejects. */
  async getSuggestions(keyword: string, limit = 6): Promise<string[]> {
    const address = path`/search/suggest?q=${keyword}&limit=${limit}`
    return toList(await getJson<(string | ServerKeyword | null)[] | null>(address).catch(() => null))
      .map((entry) => (typeof entry === 'string' ? entry : (entry?.keyword ?? '')))
      .filter(Boolean)
  },

  /** Never rejects. */
  async getHistory(limit = 10): Promise<string[]> {
    const answer = await getJsonSilent<(ServerKeyword | null)[] | null>('/search/history').catch(() => null)
    const keywords = toList(answer).map((entry) => String(entry?.keyword ?? '').trim())
    return [...new Set(keywords.filter(Boolean))].slice(0, limit)
  },

  /** Never rejects. */
  async saveHistory(keyword: string): Promise<void> {
    await getJsonSilent(path`/search/history/save?keyword=${keyword}`).catch(() => {})
  },

  async clearHistory(): Promise<void> {
    await deleteJson('/search/history')
  },
}
