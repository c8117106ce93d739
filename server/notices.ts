import { Hono } from 'hono'
import { needUser, practitionerId, readerId } from './accounts'
import { success } from './answers'
import { keep } from './records'

/** How many notifications wait for a person; nobody else has any. */
export const unreadNotices = keep(
  () =>
    new Map([
      [readerId, 3],
      [practitionerId, 12],
    ]),
)

export const notices = new Hono()

notices.get('/notifications/unread-count', (c) =>
  c.json(success({ unreadCount: unreadNotices.records.get(needUser(c).id) ?? 0 })),
)
