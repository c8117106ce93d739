import { addPersonalData, type DataCategory } from '@server/base/personalData'
import { findEntry } from '@server/catalogue/catalogue'
import { comments, removeComment } from './comments'
import { listMarksBy, type MarkKind, marks } from './marks'

const listOwnComments = (id: string) => comments.records.filter(({ userId }) => userId === id)

addPersonalData('comments', 'comments', {
  read: listOwnComments,
  erase(userId) {
    for (const { id } of listOwnComments(userId)) removeComment(id)
  },
})

const markCategories: [MarkKind, DataCategory][] = [
  ['like', 'comments'],
  ['collect', 'favorites'],
  ['follow', 'follows'],
  ['block', 'follows'],
  ['view', 'learning'],
]

for (const [kind, category] of markCategories)
  addPersonalData(category, `${kind}s`, {
    read: (userId) =>
      listMarksBy(kind, userId).map(({ targetType, targetId, createdAt }) => ({
        targetType,
        targetId,
        // A comment has no title but its words, which are somebody else's.
        title: targetType === 'COMMENT' ? undefined : findEntry({ targetType, targetId })?.title,
        createdAt,
      })),
    erase: (id) => marks.remove((mark) => mark.kind === kind && (mark.userId === id || mark.targetId === id)),
  })
