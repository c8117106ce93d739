import {
  classicistId,
  describePerson,
  memberId,
  needUser,
  poetId,
  readerId,
  teaMasterId,
} from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { notify } from '@server/base/notify'
import { addPersonalData } from '@server/base/personalData'
import { readBody, readText, readWhole } from '@server/base/readBody'
import { daysAgo, keep } from '@server/base/records'
import { Hono } from 'hono'
import type { SharedReadingStatus } from '@/classics/together/group'
import { needBook, toBookTarget } from './books'
import { listChaptersRead } from './shelf'

interface Group {
  id: string
  inviteToken: string
  bookId: string
  targetChapters: number
  minMembers: number
  maxMembers: number
  durationDays: number
  /** The leader first. */
  memberIds: string[]
  startedAt?: string
  /** How many chapters, from the first on, members had read before the server started. */
  readEarlier?: Record<string, number>
}

const usual = { minMembers: 3, maxMembers: 5, durationDays: 14 }

/** The newest first. */
const groups = keep((): Group[] => [
  {
    ...usual,
    id: '4601',
    inviteToken: 'daodejing-together',
    bookId: '4003',
    targetChapters: 37,
    memberIds: [readerId, teaMasterId],
  },
  {
    ...usual,
    id: '4602',
    inviteToken: 'lunyu-together',
    bookId: '4002',
    targetChapters: 10,
    memberIds: [classicistId, readerId, memberId, poetId],
    startedAt: daysAgo(4),
    readEarlier: { [classicistId]: 10, [readerId]: 2, [memberId]: 6, [poetId]: 3 },
  },
  {
    ...usual,
    id: '4603',
    inviteToken: 'daxue-together',
    bookId: '4007',
    targetChapters: 11,
    memberIds: [memberId, readerId, poetId],
    startedAt: daysAgo(30),
    readEarlier: { [memberId]: 11, [readerId]: 11, [poetId]: 11 },
  },
  {
    ...usual,
    id: '4604',
    inviteToken: 'shijing-together',
    bookId: '4004',
    targetChapters: 8,
    memberIds: [poetId, memberId],
  },
])

const deadlineOf = ({ startedAt, durationDays }: Group) =>
  startedAt ? new Date(Date.parse(startedAt) + durationDays * 86_400_000).toISOString() : ''

/** Each chapter that was opened within the period counts once; a leap to the last chapter is one chapter. */
function progressOf(group: Group, userId: string) {
  const { bookId, startedAt, targetChapters, readEarlier } = group
  const earlier = Array.from({ length: readEarlier?.[userId] ?? 0 }, (_, index) => `${bookId}-${index + 1}`)
  const read = startedAt ? listChaptersRead(userId, startedAt, deadlineOf(group), bookId) : []
  const completedChapters = Math.min(new Set([...earlier, ...read]).size, targetChapters)
  return { completedChapters, completed: completedChapters === targetChapters }
}

function statusOf(group: Group): SharedReadingStatus {
  if (!group.startedAt) return 'RECRUITING'
  if (group.memberIds.every((userId) => progressOf(group, userId).completed)) return 'COMPLETED'
  return deadlineOf(group) < daysAgo(0) ? 'EXPIRED' : 'READING'
}

const summarize = (group: Group) => ({
  groupId: group.id,
  status: statusOf(group),
  bookTitle: needBook(group.bookId).title,
  memberCount: group.memberIds.length,
  minMembers: group.minMembers,
})

const listGroupsOf = (userId: string) => groups.records.filter(({ memberIds }) => memberIds.includes(userId))

function needGroup(id: string): Group {
  const group = groups.records.find((one) => one.id === id)
  if (!group) throw new Refusal('共读组不存在或已解散', 404, 404)
  return group
}

function needInvitation(token: string): Group {
  const group = groups.records.find(({ inviteToken }) => inviteToken === token)
  if (!group) throw new Refusal('邀请已失效，共读组可能已解散', 404, 404)
  return group
}

function tellMembers(group: Group, fromUserId: string, news: string, content: string): void {
  const { id, bookId, memberIds } = group
  const title = `《${needBook(bookId).title}》共读${news}`
  const target = groups.records.includes(group)
    ? { targetType: 'SHARED_READING', targetId: id }
    : toBookTarget(bookId)
  for (const userId of memberIds) notify(userId, { type: 'SYSTEM', title, content, fromUserId, ...target })
}

function start(group: Group, byUserId: string): void {
  group.startedAt = daysAgo(0)
  tellMembers(
    group,
    byUserId,
    '已开读',
    `${group.durationDays} 天内读完 ${group.targetChapters} 章，即可一同结业。`,
  )
}

/** The same wish of a leader who still waits alone is the same group, asked for again because its answer was lost. */
const findUnjoined = (leaderId: string, settings: Partial<Group>) =>
  listGroupsOf(leaderId).find(
    (group) =>
      group.memberIds.length === 1 &&
      !group.startedAt &&
      Object.entries(settings).every(([name, value]) => group[name as keyof Group] === value),
  )

/** A leader who leaves before the start takes the group along, and so does the last member. */
function leave(group: Group, userId: string): void {
  const isCalledOff = group.memberIds[0] === userId && !group.startedAt
  group.memberIds = group.memberIds.filter((id) => id !== userId)
  if (!isCalledOff && group.memberIds.length) return
  groups.records = groups.records.filter((one) => one !== group)
  tellMembers(group, userId, '已解散', '发起人解散了共读组，你可以自己再发起一场。')
}

export const routes = new Hono()

routes.post('/shared-reading/groups', async (c) => {
  const { id: userId } = needUser(c)
  const body = await readBody(c)
  const book = needBook(readText(body.classicBookId))
  const targetChapters = readWhole(body.targetChapters ?? book.chapterCount, 1, book.chapterCount)
  if (!targetChapters)
    throw new Refusal(`《${book.title}》共 ${book.chapterCount} 章，目标章节须是不超过此数的整数`)
  const minMembers = readWhole(body.minMembers, 3, 5)
  const maxMembers = readWhole(body.maxMembers, minMembers ?? 3, 5)
  const durationDays = readWhole(body.durationDays, 1, 21)
  if (!minMembers || !maxMembers || !durationDays) throw new Refusal('成团人数或共读天数无效')

  const settings = { bookId: book.id, targetChapters, minMembers, maxMembers, durationDays }
  const known = findUnjoined(userId, settings)
  const group = known ?? {
    id: crypto.randomUUID(),
    inviteToken: crypto.randomUUID(),
    ...settings,
    memberIds: [userId],
  }
  if (!known) groups.records.unshift(group)
  return c.json(success({ groupId: group.id, inviteToken: group.inviteToken }))
})

routes.get('/shared-reading/groups/:id', (c) => {
  const { id: userId } = needUser(c)
  const group = needGroup(c.req.param('id'))
  const { bookId, memberIds, targetChapters, durationDays } = group
  const iAmMember = memberIds.includes(userId)
  const members = memberIds.map((id, place) => {
    const { nickname, avatar } = describePerson(id)
    return { userId: id, nickname, avatar, isLeader: place === 0, ...progressOf(group, id) }
  })
  return c.json(
    success({
      ...summarize(group),
      book: { id: bookId, title: needBook(bookId).title },
      targetChapters,
      durationDays,
      deadline: deadlineOf(group),
      inviteToken: iAmMember ? group.inviteToken : '',
      iAmMember,
      myProgress: iAmMember ? progressOf(group, userId) : { completed: false, completedChapters: 0 },
      members,
    }),
  )
})

routes.get('/shared-reading/invite/:token', (c) => {
  const group = needInvitation(c.req.param('token'))
  return c.json(
    success({ ...summarize(group), initiatorNickname: describePerson(group.memberIds[0]).nickname }),
  )
})

/** A member who joins again is only shown the way to the group. */
routes.post('/shared-reading/join', async (c) => {
  const { id: userId } = needUser(c)
  const group = needInvitation(readText((await readBody(c)).token))
  if (!group.memberIds.includes(userId)) {
    if (group.startedAt) throw new Refusal('共读已经开始，无法再加入')
    group.memberIds.push(userId)
    if (group.memberIds.length === group.maxMembers) start(group, userId)
  }
  return c.json(success({ groupId: group.id }))
})

routes.post('/shared-reading/groups/:id/start', (c) => {
  const { id: userId } = needUser(c)
  const group = needGroup(c.req.param('id'))
  if (group.memberIds[0] !== userId) throw new Refusal('只有发起人可以开读', 403, 403)
  if (group.memberIds.length < group.minMembers) throw new Refusal(`满 ${group.minMembers} 人才能开读`)
  if (!group.startedAt) start(group, userId)
  return c.json(success())
})

routes.delete('/shared-reading/groups/:id/leave', (c) => {
  const { id: userId } = needUser(c)
  const group = needGroup(c.req.param('id'))
  if (!group.memberIds.includes(userId)) throw new Refusal('你不是该共读组成员', 403, 403)
  if (group.startedAt) throw new Refusal('共读已经开始，无法退出')
  leave(group, userId)
  return c.json(success())
})

routes.get('/shared-reading/mine', (c) => {
  const { id: userId } = needUser(c)
  const items = listGroupsOf(userId).map((group) => ({
    ...summarize(group),
    myCompleted: progressOf(group, userId).completed,
  }))
  return c.json(success({ items }))
})

addPersonalData('learning', 'readingGroups', {
  read: (userId) =>
    listGroupsOf(userId).map((group) => ({ ...summarize(group), ...progressOf(group, userId) })),
  erase(userId) {
    for (const group of listGroupsOf(userId)) leave(group, userId)
  },
})
