import { memberId, merchantId, readerId } from '@server/base/accounts'
import { erasePersonalData } from '@server/base/personalData'
import { callAs } from '@server/testing/callAs'
import { expect, test, vi } from 'vitest'

const birth = { gender: '女', year: 1987, month: 3, day: 9, hour: 4 }

async function recordOf(userId: string | undefined, changes = {}) {
  return { myRecordId: (await callAs(userId, 'POST /paipan/bazi', { ...birth, ...changes })).data.id }
}

async function invite() {
  const { id, inviteToken } = (await callAs(readerId, 'POST /paipan/couple/invite', await recordOf(readerId)))
    .data
  return {
    answer: async (userId: string, verb = 'accept', changes = {}) =>
      callAs(userId, `POST /paipan/couple/${inviteToken}/${verb}`, await recordOf(userId, changes)),
    chart: (userId?: string, method = 'GET') => callAs(userId, `${method} /paipan/couple/${id}`),
    peek: () => callAs(undefined, `GET /paipan/couple/invite/${inviteToken}`),
  }
}

test('both read the same report, which names nothing of a birth; nobody else reads, takes or deletes it', async () => {
  const { answer, chart } = await invite()
  expect((await answer(readerId)).message).toContain('你自己发起的')
  await answer(memberId, 'accept', { year: 1985 })

  const { data } = await chart(readerId)
  expect((await chart(memberId)).data).toEqual(data)
  expect(data.analysisContent).toContain('契合总分')
  expect(data.analysisContent).not.toMatch(/198|[甲乙丙丁戊庚辛壬癸丑寅卯辰巳午申酉戌亥兔牛]/)
  for (const method of ['GET', 'DELETE']) expect((await chart(merchantId, method)).message).toContain('无权')
  expect((await chart(undefined)).data).toBeFalsy()
  for (const verb of ['accept', 'reject'])
    expect((await answer(merchantId, verb)).message).toBe('这次合盘已经授权完成')

  const other = await invite()
  await other.answer(memberId, 'accept', { year: 1990, day: 20 })
  expect((await other.chart(memberId)).data.analysisContent).not.toBe(data.analysisContent)
})

test('only a bazi record of one’s own can be brought', async () => {
  const ziwei = await callAs(readerId, 'POST /paipan/ziwei/consumer-save', { y: 1990, m: 1, d: 1, hour: 12 })
  for (const body of [await recordOf(memberId), await recordOf(undefined), { myRecordId: ziwei.data.id }, {}])
    expect((await callAs(readerId, 'POST /paipan/couple/invite', body)).message).toMatch(/排盘记录/)
})

test('an invitation ends when it is declined, taken back or seven days old', async () => {
  const [declined, takenBack, old] = [await invite(), await invite(), await invite()]
  await declined.answer(memberId, 'reject')
  await takenBack.chart(readerId, 'DELETE')
  vi.setSystemTime(Date.now() + 6.9 * 86_400_000)
  expect((await old.peek()).data).toEqual({
    status: 'PENDING_INVITE',
    expired: false,
    initiatorNickname: '林砚',
  })
  vi.setSystemTime(Date.now() + 0.2 * 86_400_000)
  expect((await declined.answer(memberId)).message).toBe('这次邀请已被婉拒')
  expect((await takenBack.answer(memberId)).message).toBe('邀请不存在或已撤回')
  expect((await old.answer(memberId)).message).toBe('邀请已过期')
})

test('deleting hides the chart from oneself only; it goes for both with an account', async () => {
  const { answer, chart } = await invite()
  await answer(memberId)
  await chart(readerId, 'DELETE')
  expect((await chart(readerId)).message).toBe('这份合盘已删除')
  expect((await chart(memberId)).data.status).toBe('AUTHORIZED')
  erasePersonalData(readerId)
  expect((await callAs(memberId, 'GET /paipan/couple/mine')).data).toEqual([])
})
