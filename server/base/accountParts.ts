import { keep } from './records'

const parts = new Map<string, (userId: string) => unknown>()

/**
 * What one area knows of each person: their settings, level or shelf. It is made on first use, changed in
 * place, and handed out with their data, so it holds no secrets.
 *
 *     const settingsOf = addAccountPart('notifySettings', () => ({ likes: true }))
 *     settingsOf(user.id).likes = false
 */
export function addAccountPart<T extends object>(name: string, seed: (userId: string) => T) {
  const kept = keep(() => new Map<string, T>())
  function partOf(userId: string): T {
    const part = kept.records.get(userId) ?? seed(userId)
    kept.records.set(userId, part)
    return part
  }
  parts.set(name, partOf)
  return partOf
}

/** All parts of one person, by their names. */
export const readAccountParts = (userId: string): Record<string, unknown> =>
  Object.fromEntries([...parts].map(([name, partOf]) => [name, partOf(userId)]))
