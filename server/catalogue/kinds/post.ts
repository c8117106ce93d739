import { addCatalogueKind } from '@server/catalogue/catalogue'
import { posts } from '@server/catalogue/posts'

addCatalogueKind('post', {
  name: '帖子',
  records: () => posts.records,
  describe: ({ content, authorId, circleName, likeCount }) => ({
    title: content.slice(0, 20),
    subtitle: content,
    authorId,
    payload: { circleName },
    heat: likeCount * 10,
  }),
  otherTypes: ['CIRCLE_POST'],
})
