import { memberId, newcomerId, poetId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import type { Notice } from '@server/base/notify'
import { keep } from '@server/base/records'
import { addCatalogueKind, searchCatalogue, toTarget } from '@server/catalogue/catalogue'
import { callAs } from '@server/testing/callAs'
import { expect, test } from 'vitest'
import { comments } from './comments'
import { countMarks, isFollowing, setMark, toPerson } from './marks'

const poems = keep(() => [
  { id: 'open', title: '檐雨', lines: ['一夜檐花落'], isDraft: false },
  { id: 'draft', title: '檐花', lines: [], isDraft: true },
])

addCatalogueKind('verse', {
  name: '诗',
  otherTypes: ['OLD_VERSE'],
  records: () => poems.records,
  describe: ({ title }) => ({ title, authorId: poetId }),
  isPublic: ({ isDraft }) => !isDraft,
  readText: ({ lines }) => lines,
  admit({ isDraft }, userId) {
    if (isDraft && userId !== poetId) throw new Refusal('尚未发表', 403, 403)
  },
})

const poem = { targetType: 'VERSE', targetId: 'open' }
const comment = async (userId: string, content: string, parentId?: string) =>
  (await callAs(userId, 'POST /comment', { ...poem, content, parentId })).data?.id
const readTalk = async (userId?: string) =>
  (await callAs(userId, 'GET /comment?targetType=verse&targetId=open')).data.items
async function readNews(userId: string) {
  const news: Notice[] = (await callAs(userId, 'GET /notifications')).data.notifications
  return news.filter(({ type }) => type !== 'SYSTEM').map(({ title }) => title)
}

test('a draft is found once it is published, and a title stands before a text', () => {
  const find = () => searchCatalogue('檐花', ['verse']).map(({ id }) => id)
  expect(find()).toEqual(['open'])
  poems.records[1].isDraft = false
  expect(find()).toEqual(['draft', 'open'])
})

test('a like is one record under each name of its kind, and its author is told once', async () => {
  const answers = []
  for (const targetType of ['VERSE', 'old_verse', 'OLD_VERSE'])
    answers.push((await callAs(memberId, 'POST /interaction/like', { ...poem, targetType })).data.liked)
  await callAs(poetId, 'POST /interaction/like', poem)

  expect(answers).toEqual([true, false, true])
  expect(countMarks('like', poem)).toBe(2)
  expect(await readNews(poetId)).toEqual(['温知夏赞了你的诗'])
})

test('a reply tells the one who is answered and the author, each once; its like leads to the poem', async () => {
  const first = await comment(memberId, '好一个落字。')
  await comment(poetId, '多谢。', first)
  await comment(newcomerId, '同感。', first)
  await callAs(poetId, 'POST /interaction/like', toTarget('comment', first))

  expect(await readNews(poetId)).toEqual(['墨友0004评论了你的诗', '温知夏评论了你的诗'])
  expect(await readNews(memberId)).toEqual(['苏晚晴赞了你的评论', '墨友0004回复了你', '苏晚晴回复了你'])
  expect((await callAs(memberId, 'GET /notifications')).data.notifications[0]).toMatchObject(poem)
  expect(await readTalk(poetId)).toMatchObject([{ likeCount: 1, isLiked: true, replies: [{}, {}] }])
})

test('only its writer deletes a comment, and the replies go with it', async () => {
  const first = await comment(memberId, '好一个落字。')
  await comment(newcomerId, '同感。', first)
  expect((await callAs(newcomerId, `DELETE /interaction/comment/${first}`)).code).toBe(403)
  await callAs(memberId, `DELETE /interaction/comment/${first}`)
  expect(comments.records.filter(({ targetType }) => targetType === 'VERSE')).toEqual([])
})

test.each([
  ['POST /comment', { targetId: 'draft' }, 403],
  ['POST /interaction/like', { targetId: 'draft' }, 403],
  ['GET /comment?targetType=VERSE&targetId=draft', undefined, 403],
  ['POST /interaction/collect', { targetId: 'gone' }, 404],
  ['POST /comment', { parentId: '2001-1' }, 400],
])('%s is refused for %j', async (call, fields, code) => {
  const body = fields && { ...poem, content: '好', ...fields }
  expect((await callAs(memberId, call, body)).code).toBe(code)
})

test('what has been deleted can still be taken out of the collection', async () => {
  await callAs(memberId, 'POST /interaction/collect', poem)
  poems.records = []
  expect((await callAs(memberId, 'GET /interaction/collect')).data.items).toMatchObject([{ target: null }])
  expect((await callAs(memberId, 'POST /interaction/collect', poem)).data).toEqual({ collected: false })
})

test('a block ends following, hides what was said and refuses more', async () => {
  setMark('follow', memberId, toPerson(poetId))
  await comment(memberId, '不通。')
  setMark('block', poetId, toPerson(memberId))

  expect(isFollowing(memberId, poetId)).toBe(false)
  expect(() => setMark('follow', memberId, toPerson(poetId))).toThrow(Refusal)
  expect(await comment(memberId, '还是不通。')).toBeUndefined()
  expect(await readTalk(poetId)).toEqual([])
  expect(await readTalk()).toHaveLength(1)
})
