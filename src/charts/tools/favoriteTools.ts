import { isRecord } from '@/core/server/isRecord'
import { readStorage, writeStorage } from '@/platform/storage'

const favoritesKey = 'vexo:tool-favorites'
const usageKey = 'vexo:tool-usage'

const defaultToolFavorites = [
  ...['bazi', 'qimen', 'yangming', 'ziwei'],
  ...['meihua', 'compass', 'calendar', 'kongming'],
]

/** The ids of the tools that the person keeps at hand, in their order. None at all is a choice too. */
export function readToolFavorites(): string[] {
  const ids = readStorage(favoritesKey)
  return Array.isArray(ids) ? ids.map(String) : [...defaultToolFavorites]
}

/** Both return the new list. */
export function addToolFavorite(id: string): string[] {
  const ids = readToolFavorites()
  return ids.includes(id) ? ids : save([...ids, id])
}
export const removeToolFavorite = (id: string): string[] =>
  save(readToolFavorites().filter((other) => other !== id))

function save(ids: string[]): string[] {
  writeStorage(favoritesKey, ids)
  return ids
}

/** Counts how often a tool was opened from the tools tab. */
export function recordToolUsage(id: string): void {
  const stored = readStorage(usageKey)
  const usage = isRecord(stored) ? stored : {}
  writeStorage(usageKey, { ...usage, [id]: (Number(usage[id]) || 0) + 1 })
}
