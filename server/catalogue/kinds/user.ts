import { accounts } from '@server/base/accounts'
import { addCatalogueKind } from '@server/catalogue/catalogue'

addCatalogueKind('user', {
  name: '主页',
  records: () => accounts.records,
  describe: ({ id, nickname, bio, avatar }) => ({
    title: nickname,
    subtitle: bio,
    cover: avatar,
    authorId: id,
  }),
  /** Who has said nothing of themselves is not looked for. */
  isPublic: ({ bio }) => !!bio,
})
