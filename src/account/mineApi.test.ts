import { answerWith, isOffline } from '@server/testing/answerWith'
import { expect, test } from 'vitest'
import { notificationTargetLink } from '@/content/support/notificationLinks'
import { maskEmail, maskPhone } from '@/core/format'
import { signIn } from '@/testing/signIn'
import { mineApi } from './mineApi'

/** The server knows only these paths. */
function answer(table: Record<string, unknown>) {
  signIn()
  return answerWith(({ call }) => {
    const path = call.split(/[ ?]/)[1]
    return path in table ? [200, { code: 200, data: table[path] }] : isOffline()
  })
}

test('what identifies a person is masked, and anything else left alone', () => {
  expect(['13812345678', '12345678', null].map(maskPhone)).toEqual(['138****5678', '12345678', ''])
  expect(['lin@example.com', 'lin@', 'lin'].map(maskEmail)).toEqual(['l***@example.com', 'lin@', 'lin'])
})

test('the security overview does without the list of devices', async () => {
  answer({ '/auth/me': { email: 'lin@example.com', identityVerified: true } })
  const { login, device, score } = await mineApi.getSecurityItems()
  expect(login.map(({ value }) => value)).toEqual(['定期修改更安全', '未绑定', 'l***@example.com'])
  expect(device[0].value).toBe('0 台设备已登录')
  expect(score.filter(({ done }) => done).map(({ label }) => label)).toEqual(['密码', '邮箱', '实名'])
})

test('alerts for the operators and repetitions stay out of the inbox; what people wrote does not', async () => {
  const rows = [
    ['SYSTEM', '服务降级'],
    ['ALERT', 'MOCK data'],
    ['COMMENT', '我做运维，夜里读《易》'],
    ['LIKE', '半山赞了你'],
    ['LIKE', '半山赞了你'],
    ['ENTITLEMENT', '权益到账'],
    ['ENTITLEMENT', '权益到账'],
  ]
  answer({ '/notifications': { notifications: rows.map(([type, title], id) => ({ id, type, title })) } })
  expect((await mineApi.getNotifications()).map(({ id }) => id)).toEqual(['2', '3', '5', '6'])
})

test.each([
  ['ARTICLE', '7/../8', '/article/7%2F..%2F8'],
  ['feedback', 'a&b', '/feedback?tab=history&feedbackId=a%26b'],
  ['MEMBER', 'YEARLY', '/vip'],
  ['competition', ' ', ''],
  ['constructor', '1', ''],
])('a notification about %s %s opens "%s"', (type, id, link) => {
  expect(notificationTargetLink(type, id)).toBe(link)
})

test('favourites of both sources are one list; when nothing can be read, that is a failure', async () => {
  const things = {
    items: [
      { id: 1, targetType: 'POST', targetId: '9', createdAt: '2026-03-01' },
      { id: 2, targetType: 'poem' },
    ],
  }
  const books = { items: [{ id: '4002', title: '论语', addedAt: '2026-03-02' }] }
  answer({ '/interaction/collect': things, '/classic/favorites': books })
  expect(await mineApi.getFavorites()).toMatchObject([
    { id: 'classic_4002', subtitle: '古籍' },
    { type: 'circle_post', title: '内容已删除', isInvalid: true },
    { type: 'article' },
  ])
  answer({ '/classic/favorites': books })
  expect(await mineApi.getFavorites()).toHaveLength(1)
  answer({})
  await expect(mineApi.getFavorites()).rejects.toThrow()
  await expect(mineApi.getNotes()).rejects.toThrow()
})

test('each course is listed once, with what the plan knows of it', async () => {
  answer({
    '/courses/my': { courses: ['1', '2', '1', '3'].map((id) => ({ course: { id } })) },
    '/courses/study-plan': {
      streak: 4,
      courses: [
        { courseId: 1, totalLessons: 10, completedLessons: 10 },
        { id: '2', totalLessons: 7, completedLessons: 3 },
      ],
    },
  })
  const { courses, ...counts } = await mineApi.getMyCourses()
  expect(courses.map(({ progressPercent }) => progressPercent)).toEqual([100, 43, 0])
  expect(counts).toEqual({ streak: 4, learningCount: 2, completedCount: 1 })
})

test.each([
  [{ remainingDays: 31 }, { status: 'active', name: '平台会员' }],
  [{ remainingDays: 30 }, { status: 'expiring' }],
  [{ remainingDays: -1 }, { status: 'active', expireDate: '永久' }],
  [{ remainingDays: 90, isActive: false }, { status: 'expired' }],
])('a membership with %o is %o', async (status, validity) => {
  answer({ '/member/status': { memberLevel: 'YEARLY', isActive: true, ...status } })
  expect(await mineApi.getMemberships()).toMatchObject([validity])
})

test('the scene of a transaction says what it was, and its sign which way it went', async () => {
  const rows = [
    ['GIFT_PAY', -9],
    ['recharge_refund', -60],
    ['order_pay', 0],
    [null, 5],
  ]
  answer({ '/users/wallet/transactions': rows.map(([scene, amountCoin]) => ({ scene, amountCoin })) })
  const { list, total } = await mineApi.getTransactions()
  expect(list.map(({ title, type }) => `${title} ${type}`)).toEqual([
    '奖励收入 expense',
    '充值 expense',
    '消费支出 income',
    '账户变动 income',
  ])
  expect(total).toBe(4)
})
