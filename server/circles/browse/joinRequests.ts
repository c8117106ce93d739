import { needUser, readerId } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { daysAgo, keep } from '@server/base/records'
import { Hono } from 'hono'
import type { MyJoinRequest } from '@/circles/browse/joinRequest'

/** What the reader has asked for; the others have not asked yet. */
export const joinRequests = keep((): Partial<MyJoinRequest>[] => [
  {
    id: '1',
    circleId: '101',
    circleName: '子平命理研习社',
    status: 'PENDING',
    message: '学习八字两年，希望与同好交流',
    createdAt: daysAgo(2),
  },
  {
    id: '2',
    circleId: '102',
    circleName: '奇门遁甲实战营',
    status: 'REJECTED',
    createdAt: daysAgo(10),
    reviewedAt: daysAgo(6),
    rejectReason: '本期名额已满，欢迎下月再来申请。',
  },
  {
    id: '3',
    circleId: '103',
    circleName: '论语晨读',
    status: 'APPROVED',
    createdAt: daysAgo(40),
    reviewedAt: daysAgo(38),
  },
  {
    id: '4',
    circleId: '104',
    circleName: '杨公风水堂',
    status: 'REJECTED',
    createdAt: daysAgo(15),
    reviewedAt: daysAgo(14),
  },
])

export const routes = new Hono()

routes.get('/circles/my-join-requests', (c) => {
  const { id } = needUser(c)
  return c.json(success(id === readerId ? joinRequests.records : []))
})
