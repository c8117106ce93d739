import { addPersonalData, type DataCategory } from './personalData'
import { keep } from './records'

/**
 * What one area knows of each person: their settings, level or shelf. It is made on first use, changed in
 * place, and handed out with their data, so it holds no secrets.
 *
 *     const settingsOf = addAccountPart('readerSettings', () => ({ isUpright: false }))
 *     settingsOf(user.id).isUpright = true
 */
export function addAccountPart<T extends object>(
  name: string,
  seed: (userId: string) => T,
  category: DataCategory = 'profile',
) {
  const kept = keep(() => new Map<string, T>())
  function partOf(userId: string): T {
    const part = kept.records.get(userId) ?? seed(userId)
    kept.records.set(userId, part)
    return part
  }
  addPersonalData(category, name, {
    read: (userId) => [partOf(userId)],
    erase: (userId) => kept.records.delete(userId),
  })
  return partOf
}
