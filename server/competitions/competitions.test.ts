import {
  academyId,
  classicistId,
  memberId,
  newcomerId,
  poetId,
  readerId,
  stationMasterId,
} from '@server/base/people'
import { callAs } from '@server/testing/callAs'
import { decideAll } from '@server/testing/decideAll'
import { expect, test } from 'vitest'
import { advance, needCompetition, needRound } from './competitions'
import { listQuestions, mark } from './marking'

const read = async (userId: string | undefined, path: string) =>
  (await callAs(userId, `GET /competitions${path}`)).data
const post = async (userId: string, path: string, body = {}) =>
  (await callAs(userId, `POST /competitions${path}`, body)).message

/** A paper with its first so many answers right, and the others blank. */
async function handIn(userId: string, roundId: string, right: number, owner = userId) {
  const { contest, round } = needRound(roundId)
  const answers = listQuestions(round).map(({ id, answer: { correctKey, correctKeys, text } }, index) => ({
    questionId: id,
    duration: 5,
    answer:
      index < right
        ? { selectedKey: correctKey, selectedKeys: correctKeys?.toReversed(), text: ` ${text}。` }
        : {},
  }))
  const registrationId = (await read(owner, `/${contest.id}/my-registration`))?.id
  return post(userId, `/rounds/${roundId}/batch-submit`, { registrationId, answers })
}

test.each([
  ['7107', {}, '报名已满'],
  ['7108', {}, '付费报名暂未开放'],
  ['7109', {}, '报名已截止'],
  ['7106', { inviteCode: 'TAOYAO' }, '邀请码无效，请向邀请人核对'],
  ['7106', { inviteCode: ' guanju ' }, 'success'],
])('registering for %s with %o: %s', async (id, body, message) => {
  expect(await post(newcomerId, `/${id}/register`, body)).toBe(message)
})

test('a registration that is sent twice counts once, for the friend who invited first', async () => {
  const before = (await read(undefined, '/7101'))._count.registrations
  await post(newcomerId, '/7101/register', { inviterId: poetId })
  await post(newcomerId, '/7101/register', { inviterId: memberId })
  expect((await read(undefined, '/7101'))._count.registrations).toBe(before + 1)
  expect((await read(poetId, '/my/invitations')).items).toMatchObject([{ nickname: '墨友0004' }])
  expect((await read(memberId, '/my/invitations')).items).toEqual([])
})

test('no answer and no code of invitation leaves the server before its time', async () => {
  const sent = [
    await read(undefined, ''),
    await read(readerId, '/rounds/7102-2/paper'),
    await read(undefined, '/7102/questions/disclosure'),
  ]
  expect(sent[1]).toHaveLength(10)
  expect(JSON.stringify(sent)).not.toMatch(/correctKey|analysis|"answer"|GUANJU/)
  expect((await read(undefined, '/7105/questions/disclosure')).questions).toHaveLength(20)
})

test.each([
  ['a stranger', newcomerId, '7102-2', newcomerId, '你未参加该赛事'],
  ['in another’s name', readerId, '7102-2', poetId, '报名信息已变化，请从赛事详情重新进入'],
  ['without having passed', poetId, '7104-2', poetId, '你尚未取得本轮的参赛资格'],
])('a paper is refused: %s', async (_, userId, roundId, owner, message) => {
  expect(await handIn(userId, roundId, 10, owner)).toBe(message)
})

test('a paper is scored once, and only while its round is open', async () => {
  expect(await handIn(readerId, '7102-2', 7)).toBe('success')
  expect(await handIn(readerId, '7102-2', 10)).toBe('本轮已交卷，不能重复作答')
  advance(needCompetition('7102'))
  expect(await handIn(readerId, '7102-2', 7)).toBe('success') // as after a lost answer
  expect(await handIn(poetId, '7102-2', 7)).toBe('本轮已结束')

  const items = await read(undefined, '/7102/rankings?roundId=7102-2&pageSize=100')
  expect(items.filter(({ userId }: { userId: string }) => userId === readerId)).toMatchObject([{ score: 70 }])
})

test.each([
  ['7102-1-q1', '師', true],
  ['7105-1-q1', '自強不息', true],
  ['7105-1-q1', '自强', false],
  ['7105-1-q1', '', false],
])('the gap of %s, filled with “%s”, is right: %s', (questionId, text, isCorrect) => {
  const questions = listQuestions(needRound(questionId.replace(/-q\d+$/, '')).round)
  const [question] = questions.filter(({ id }) => id === questionId)
  expect(mark(question, { text }, 1)).toMatchObject({ isCorrect })
})

test('place, certificate and honour points follow from the score', async () => {
  await post(newcomerId, '/7101/register')
  await handIn(newcomerId, '7101-1', 10)
  expect((await read(newcomerId, '/talents/me')).talentScore).toBe(0)

  advance(needCompetition('7101'))
  const { rankings } = await read(newcomerId, '/7101/my-results')
  expect(rankings).toMatchObject([
    { roundId: '7101-1', status: 'CHAMPION' },
    { rank: 1, score: 100 },
  ])
  expect(await read(newcomerId, '/talents/me')).toMatchObject({ talentScore: 100, totalWins: 1 })
  const certificate = `/certificates/${rankings[1].id}/view`
  expect(Buffer.from(await read(newcomerId, certificate), 'base64').toString()).toContain('墨友0004 · 冠军')
  expect(await read(readerId, certificate)).toBeFalsy()
})

test('a written work can be replaced until it is scored', async () => {
  const write = (content: string) =>
    post(readerId, '/rounds/7103-1/submit', {
      registrationId: 'entry-7103b101',
      questionId: '7103-1-q1',
      answer: { content },
    })
  await write('初稿')
  await write('器各有用处，我不是只会算账的人。')
  const waiting = await read(readerId, '/7103/my-results')
  expect(waiting.rankings).toEqual([])
  expect(waiting.answers[0]).not.toHaveProperty('analysis')

  decideAll()
  expect((await read(readerId, '/7103/my-results')).answers).toMatchObject([{ score: 32 }, { score: 0 }])
  expect(await write('三稿')).toBe('作品已进入评分，不能再修改')
})

test('a pass is for finalists, is used once, and is checked by its own station alone', async () => {
  const final = '/7104/offline-rounds/7104-2'
  expect(await post(poetId, `${final}/my-pass`)).toBe('你尚未取得本轮的参赛资格')
  await post(readerId, `${final}/my-pass`)
  const { token } = (await read(readerId, `${final}/my-pass`)).pass
  await post(readerId, `${final}/my-pass`)

  for (const userId of [readerId, stationMasterId])
    expect(await post(userId, `${final}/check-in`, { token })).toBe('只有承办驿站的负责人可以核销')
  expect(await post(academyId, '/7102/offline-rounds/7102-3/check-in', { token })).toBe(
    '凭证无效，或不属于本赛程',
  )
  expect(await post(academyId, `${final}/check-in`, { token: token.toLowerCase() })).toBe('success')
  expect(await post(academyId, `${final}/check-in`, { token })).toBe('林砚的凭证已核销，不能再次使用')
})

test('a final that is held in person is ranked when it is over, and decides the overall places', async () => {
  const readPlaces = async (query = '') =>
    (await read(undefined, `/7104/rankings${query}`)).map(({ userId }: { userId: string }) => userId)
  advance(needCompetition('7104'))
  expect(await readPlaces('?roundId=7104-2')).toEqual([])

  advance(needCompetition('7104'))
  const finalists = await readPlaces('?roundId=7104-2')
  expect(finalists).toHaveLength(6)
  expect((await readPlaces()).slice(0, 6)).toEqual(finalists)
})

test('only its host ends a live match, and nobody joins afterwards', async () => {
  const match = '/7102/live-pk-sessions/pk-1'
  expect(await post(newcomerId, `${match}/join`)).toBe('你不在本场的参赛名单中')
  expect(await post(readerId, `${match}/end`)).toBe('只有主持人可以结束本场')
  await post(classicistId, `${match}/end`)
  expect(await post(readerId, `${match}/join`)).toBe('本场不在进行中')
})
