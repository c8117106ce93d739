import { currentUser, describePerson, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody, readWords } from '@server/base/readBody'
import { daysAgo, keep } from '@server/base/records'
import { needCircle, tellAbout } from '@server/circles/browse/circles'
import { findOwnerId, listMembers, needMember, needVisibleCircle } from '@server/circles/browse/memberships'
import { type Context, Hono } from 'hono'
import { needOfficer } from './access'
import { type Announcement, firstAnnouncements } from './firstAnnouncements'

/** The newest first. That one is pinned, and its words stand in the circle's own record too. */
const announcements = keep(firstAnnouncements)
const receipts = keep((): { announcementId: string; userId: string }[] => [])

/** A circle that was founded with an announcement has that one until another is published. */
function listAnnouncements(circleId: string): Announcement[] {
  const published = announcements.records.filter((one) => one.circleId === circleId)
  const { announcement: content, createdAt } = needCircle(circleId)
  if (published.length || !content) return published
  return [{ id: `${circleId}-1`, circleId, userId: findOwnerId(circleId), content, createdAt }]
}

/** Those of a private circle are not for everybody. */
const listAsked = (c: Context) =>
  listAnnouncements(needVisibleCircle(c.req.param('id') ?? '', currentUser(c)?.id).id)

const describe = (announcement: Announcement) => ({
  ...announcement,
  isTop: announcement.id === listAnnouncements(announcement.circleId)[0].id,
  user: describePerson(announcement.userId),
})

function needAnnouncement(c: Context): Announcement {
  const found = listAsked(c).find(({ id }) => id === c.req.param('announcementId'))
  if (!found) throw new Refusal('公告不存在', 404, 404)
  return found
}

function needReader(c: Context) {
  const user = needUser(c)
  const { id: announcementId, circleId } = needAnnouncement(c)
  const { userId } = needMember(circleId, user.id)
  const isRead = receipts.records.some(
    (one) => one.announcementId === announcementId && one.userId === userId,
  )
  return { announcementId, userId, isRead }
}

export const routes = new Hono()

routes.get('/circles/:id/announcement', (c) => {
  const [current] = listAsked(c)
  return c.json(success(current && describe(current)))
})

routes.put('/circles/:id/announcement', async (c) => {
  const body = await readBody(c)
  const { circleId, userId } = needOfficer(c, 'announcement.publish')
  const circle = needCircle(circleId)
  const content = readWords(body.content, '公告内容', 500)
  // The same words again, as after a lost answer, are no new announcement.
  if (content !== circle.announcement) {
    announcements.records.unshift({
      id: crypto.randomUUID(),
      circleId,
      userId,
      content,
      createdAt: daysAgo(0),
    })
    const news = { title: `「${circle.name}」更新了公告`, content, fromUserId: userId }
    for (const member of listMembers(circleId)) tellAbout(circle, member.userId, news)
  }
  circle.announcement = content
  return c.json(success(describe(listAnnouncements(circleId)[0])))
})

routes.get('/circles/:id/announcements', (c) => {
  const { items, ...page } = cutPage(c, listAsked(c))
  return c.json(success({ list: items.map(describe), ...page }))
})

routes.get('/circles/:id/announcements/:announcementId', (c) =>
  c.json(success(describe(needAnnouncement(c)))),
)

routes.get('/circles/:id/announcements/:announcementId/read-status', (c) =>
  c.json(success({ isRead: needReader(c).isRead })),
)

routes.post('/circles/:id/announcements/:announcementId/read', (c) => {
  const { isRead, ...receipt } = needReader(c)
  if (!isRead) receipts.records.push(receipt)
  return c.json(success({ isRead: true }))
})

addPersonalData('follows', 'announcementReceipts', ownRecords(receipts))
