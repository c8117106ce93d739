import { askEngine, computeChart } from '@/charts/computeChart'
import { listIn } from '@/core/server/listIn'
import { path } from '@/core/server/path'
import { getJson, postForResult } from '@/core/server/requestClient'
import {
  type CharacterAiReading,
  type CharacterAnalysis,
  type DictionaryLookupEntry,
  type PlazaFilters,
  toFacets,
  toPlazaCharacter,
} from './characterAnalysis'
import type { StrokeData } from './strokes'

/** Entries do not change, so each is fetched once while the app runs. */
const dictionaryEntryCache = new Map<string, DictionaryLookupEntry>()

/** Without an entry a character is still analysed, only not explained: a failure leaves it out. */
async function fetchEntries(characters: string[]): Promise<DictionaryLookupEntry[]> {
  const missing = characters.filter((char) => !dictionaryEntryCache.has(char)).join('')
  if (missing) {
    const answer = await getJson<{ results?: DictionaryLookupEntry[] }>(
      path`/zidian/lookup?q=${missing}`,
    ).catch(() => undefined)
    for (const entry of answer?.results ?? []) dictionaryEntryCache.set(entry.char, entry)
  }
  return characters.flatMap((char) => dictionaryEntryCache.get(char) ?? [])
}

export const zidianApi = {
  /** The first eight Chinese characters of a text. */
  async analyse(text: string): Promise<CharacterAnalysis[]> {
    const characters = text.match(/[\u4e00-\u9fff]/g)?.slice(0, 8)
    if (!characters) return []
    const remotes = await fetchEntries(characters)
    return listIn(
      await askEngine('zidian-text', { text: characters.join(''), remotes }),
    ) as CharacterAnalysis[]
  },

  fetchStrokes: (char: string) => getJson<StrokeData | null>(path`/zidian/${char}/strokes`),

  async askForReading(char: string, birth: string): Promise<CharacterAiReading> {
    const { ai } = await postForResult<{ ai: CharacterAiReading }>('/zidian/ai', {
      char,
      birth: birth || undefined,
    })
    return ai
  },

  fetchFacets: async () => toFacets(await computeChart('zidian-facets', {})),

  async fetchPlaza(filters: PlazaFilters) {
    const chosen = Object.fromEntries(Object.entries(filters).filter(([, value]) => value))
    return listIn(await askEngine('zidian-plaza', chosen)).map(toPlazaCharacter)
  },
}
