import type { Target } from '@server/base/notify'
import { findEntry } from '@server/catalogue/catalogue'

/** The app takes every type that a list does not know for an article, so each list sends only its own. */
export function isListedWith(...moreTypes: string[]) {
  const types = ['ARTICLE', 'COURSE', 'VIDEO', 'PRODUCT', 'POST', ...moreTypes]
  return ({ targetType }: Target) => types.includes(targetType)
}

/** What a mark or a comment is about; null when that is gone. */
export function describeTarget(target: Target) {
  const entry = findEntry(target)
  if (!entry) return null
  const { id, type, title, cover, author } = entry
  return { id, type, title, cover, author: author && { nickname: author.name, avatar: author.avatar } }
}
