import { memberId, newcomerId, poetId, readerId, removeAccount } from '@server/base/accounts'
import { erasePersonalData } from '@server/base/personalData'
import { callAs } from '@server/testing/callAs'
import { expect, test, vi } from 'vitest'

const read = async (userId: string | undefined, address: string) =>
  (await callAs(userId, `GET ${address}`)).data
const growth = '/users/me/growth-profile'

async function checkInOn(userId: string, ...days: number[]) {
  for (const day of days) {
    vi.setSystemTime(`2040-03-0${day}T12:00+08:00`)
    await callAs(userId, 'POST /users/me/checkin')
  }
}

test('a check-in counts once a day, and a broken row keeps its record and its honour', async () => {
  await checkInOn(newcomerId, 1, 2, 2, 3, 6)
  const profile = await read(newcomerId, growth)
  expect(profile).toMatchObject({ totalExp: 40, currentStreak: 1, maxStreak: 3 })
  expect(profile.achievements).toContainEqual(
    expect.objectContaining({ code: 'streak_3', earnedAt: '2040-03-03' }),
  )
})

test('only what has been earned can be worn, or shown to a visitor', async () => {
  const card = `GET /growth-card/${newcomerId}?code=beginner&type=title`
  const wear = () => callAs(newcomerId, `POST ${growth}/titles/equip`, { code: 'beginner' })
  expect((await wear()).message).toBe('尚未获得该称号')
  expect((await callAs(undefined, card)).code).toBe(404)
  await checkInOn(newcomerId, 1)
  await wear()
  expect((await read(newcomerId, growth)).equippedTitle.name).toBe('志于学')
  expect((await callAs(undefined, card)).data).toMatchObject({ nickname: '墨友0004', name: '志于学' })
})

test.each([
  ['2027-01-04T23:59+08:00', undefined, { name: '小寒', daysUntil: 1 }],
  ['2027-01-05T00:01+08:00', '小寒', { name: '大寒', daysUntil: 15 }],
  ['2027-01-06T00:01+08:00', undefined, { name: '大寒', daysUntil: 14 }],
])('at %s the term of the day is %s', async (time, name, next) => {
  vi.setSystemTime(time)
  const today = await read(undefined, '/solar-term/today')
  expect([today.current?.name, today.next]).toEqual([name, next])
})

test('a term is collected on its day, and only once', async () => {
  async function takePart(day: string) {
    vi.setSystemTime(`${day}T12:00+08:00`)
    const { data, message } = await callAs(readerId, 'POST /solar-term/participate')
    return data ?? message
  }
  expect(await takePart('2027-01-04')).toBe('今日不是节气日')
  expect(await takePart('2027-01-05')).toEqual({ totalTerms: 4, newAchievements: ['solar_term_4'] })
  for (const day of ['2027-01-05', '2028-01-06'])
    expect(await takePart(day)).toEqual({ totalTerms: 4, newAchievements: [] })
})

const invite = async (userId: string) => (await callAs(userId, 'POST /mentorship/invite')).data.inviteToken
const accept = (userId: string, token: string) => callAs(userId, 'POST /mentorship/accept', { token })

test('nobody has two masters, themselves or their own disciple as one', async () => {
  await accept(memberId, await invite(poetId))
  await accept(newcomerId, await invite(memberId))
  for (const [userId, token, message] of [
    [poetId, 'unknown', '邀请不存在或已失效'],
    [poetId, await invite(poetId), '不能拜自己为师'],
    [poetId, await invite(newcomerId), '不能拜自己门下的弟子为师'],
    [newcomerId, await invite(poetId), '已有师父'],
  ])
    expect((await accept(userId, token)).message).toContain(message)
})

test('a master gets what the disciple earns between joining and graduating', async () => {
  await checkInOn(newcomerId, 1)
  vi.setSystemTime(new Date(2040, 2, 1, 13))
  await accept(newcomerId, await invite(poetId))
  await checkInOn(newcomerId, 2, 3)
  vi.setSystemTime(new Date(2040, 2, 3, 13))
  await callAs(newcomerId, 'POST /mentorship/graduate')
  await checkInOn(newcomerId, 4)
  expect((await read(poetId, '/mentorship/my-disciples')).summary).toEqual({
    totalPoints: 20,
    activeCount: 0,
    graduatedCount: 1,
  })
})

test('signing up by a link is an invitation, signing in again is not', async () => {
  const signIn = () =>
    callAs(undefined, 'POST /auth/login/apple', {
      identityToken: 'a',
      familyName: '何',
      givenName: '远',
      referrerCode: poetId,
    })
  const { user } = (await signIn()).data
  await signIn()
  expect(await read(poetId, '/auth/invitations')).toMatchObject([
    { maskedName: '何**', status: 'REGISTERED' },
  ])
  erasePersonalData(user.id)
  removeAccount(user.id)
  expect(await read(poetId, '/auth/invitations')).toMatchObject([{ maskedName: '**', status: 'DELETED' }])
})
