import { currentUser, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { notify } from '@server/base/notify'
import { readBody, readText } from '@server/base/readBody'
import { newestFirst } from '@server/base/records'
import { isSameTarget, toTarget } from '@server/catalogue/catalogue'
import { findCircle, needCircle } from '@server/circles/browse/circles'
import { listMembershipsOf, needMember } from '@server/circles/browse/memberships'
import { needPermission } from '@server/circles/browse/permissions'
import { noteAct } from '@server/circles/governance/acts'
import { screenPost } from '@server/circles/governance/postRules'
import { comments } from '@server/content/comments'
import { noteView } from '@server/content/marks'
import { readPictures } from '@server/core/uploads'
import { addReceiptReader } from '@server/payments/apple/recovery'
import { type Context, Hono } from 'hono'
import { handout } from './handout'
import { heldPosts } from './heldPosts'
import { makePost } from './postRecord'
import {
  admit,
  describePost,
  listPosts,
  namePost,
  needPost,
  posts,
  readPlainText,
  sendToReview,
} from './posts'
import { needAtMost } from './readFields'
import { findSentAgain } from './sentAgain'

export const routes = new Hono()

routes.get('/circles/:circleId/posts', (c) => {
  const userId = currentUser(c)?.id
  const all = listPosts(needCircle(c.req.param('circleId')).id, userId)
  const { items, ...page } = cutPage(
    c,
    c.req.query('isEssence') === 'true' ? all.filter((post) => post.isEssence) : all,
  )
  return c.json(success({ posts: items.map((post) => describePost(post, userId)), ...page }))
})

/** The newest of all circles that the person is in. */
routes.get('/circles/activities', (c) => {
  const { id } = needUser(c)
  const all = listMembershipsOf(id).flatMap(({ circleId }) => listPosts(circleId, id))
  const { items } = cutPage(c, all.sort(newestFirst), c.req.query('limit'))
  return c.json(
    success(
      items.map((post) => ({
        ...describePost(post, id),
        title: post.title || readPlainText(post).slice(0, 60),
      })),
    ),
  )
})

const findAsked = (c: Context) => needPost(c.req.param('id') ?? '', c.req.param('circleId'))

function showPost(c: Context) {
  const userId = currentUser(c)?.id
  const post = findAsked(c)
  admit(post, userId)
  noteView(userId, 'post', post.id)
  const attachments = post.attachments.map((file) => ({ ...file, url: new URL(file.url, c.req.url).href }))
  return c.json(success({ ...describePost(post, userId), attachments }))
}
routes.get('/circles/posts/:id', showPost)
routes.get('/circles/:circleId/posts/:id', showPost)

routes.get(handout.path, (c) => c.text(handout.text))

const readAttachments = (list: unknown) =>
  (Array.isArray(list) ? list : []).map((file) => {
    const { name, size, url } = Object(file)
    if (!URL.canParse(readText(url))) throw new Refusal('文件地址无效')
    return { name: readText(name), size: Number(size) || 0, url: readText(url) }
  })

routes.post('/circles/:circleId/posts', async (c) => {
  const member = needMember(c.req.param('circleId'), needUser(c).id)
  const { circleId, userId } = member
  const body = await readBody(c)
  const sent = makePost({
    circleId,
    authorId: userId,
    content: needAtMost(readText(body.content), 20_000, '帖子', '字'),
    images: readPictures(body.images, '图片', 9),
    attachments: needAtMost(readAttachments(body.attachments), 3, '文件', '个'),
  })
  if (!sent.content) throw new Refusal('请输入内容')
  const own = [...posts.records, ...heldPosts.records]
    .filter((one) => one.circleId === circleId && one.authorId === userId)
    .sort(newestFirst)
  const post = findSentAgain(own, sent, ['content', 'images', 'attachments']) ?? sent
  if (post === sent) {
    const whyHeld = screenPost(member, post.content, own.at(0)?.createdAt)
    if (whyHeld) sendToReview(post, whyHeld)
    else posts.records.unshift(post)
  }
  const status = heldPosts.records.includes(post) ? 'AUDITING' : 'PUBLISHED'
  return c.json(success({ ...describePost(post, userId), status }))
})

function needManaged(c: Context) {
  const { id } = needUser(c)
  const post = findAsked(c)
  needPermission(post.circleId, id, 'content.moderate')
  return { post, managerId: id }
}

routes.post('/circles/:circleId/posts/:id/top', (c) => {
  const { post } = needManaged(c)
  post.isTop = !post.isTop
  return c.json(success({ isTop: post.isTop }))
})

routes.post('/circles/:circleId/posts/:id/essence', (c) => {
  const { post, managerId } = needManaged(c)
  post.isEssence = !post.isEssence
  if (post.isEssence)
    notify(post.authorId, {
      ...toTarget('post', post.id),
      id: `essence-${post.id}`,
      type: 'SYSTEM',
      category: 'GOVERN',
      title: '你的帖子被设为精华',
      content: namePost(post),
      fromUserId: managerId,
    })
  return c.json(success({ isEssence: post.isEssence }))
})

routes.delete('/circles/:circleId/posts/:id', (c) => {
  const { id: userId } = needUser(c)
  const post = findAsked(c)
  const { circleId, authorId } = post
  if (authorId !== userId) {
    needManaged(c)
    noteAct({ circleId, userId: authorId, type: 'POST', status: '帖子由管理者删除' })
  }
  posts.records = posts.records.filter((one) => one !== post)
  comments.remove((comment) => isSameTarget(comment, toTarget('post', post.id)))
  return c.json(success())
})

addReceiptReader('CIRCLE', (circleId, postId, page) => {
  const title = findCircle(circleId)?.name ?? '圈子'
  const own = posts.records.filter((post) => post.circleId === circleId)
  const post = own.find(({ id }) => id === postId)
  if (post) return { title, content: post.content }
  const items = own.slice((page - 1) * 20, page * 20).map((one) => ({ id: one.id, title: namePost(one) }))
  return { kind: 'CIRCLE', title, content: '以下是圈主已发布的内容。', items }
})
