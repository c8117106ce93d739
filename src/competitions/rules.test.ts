import { expect, test } from 'vitest'
import { type Competition, prizeText } from './competition'
import { appendInviteParams, readInviteParams } from './invite'
import { buildCertificateNumber } from './pages/certificate/certificate'
import { detailActionState } from './pages/detail/detailAction'
import { buildCompetitionCard } from './pages/home/competitionCard'
import { buildScoreSheet } from './pages/score/scoreSheet'
import { formatAnswerValue } from './paper'
import type { CompetitionResults } from './results'
import { analystTierOf } from './talent'

const now = Date.parse('2026-05-20T04:00Z')
const open: Competition = {
  id: '1',
  title: '会试',
  status: 'PUBLISHED',
  format: 'QUIZ',
  scoringModel: 'A',
  entryFee: 0,
  registrationDeadline: '2026-05-21T04:00Z',
}

test.each([
  [{}, '报名中', '立即报名'],
  [{ entryFee: 1, minLevel: 3 }, '付费报名暂未开放', '付费报名暂未开放'],
  [{ entryFee: undefined }, '报名中', '暂未开放报名'],
  [{ scoringModel: 'C' }, '本赛事报名暂未开放', '立即报名'],
  [{ shareCommitmentRequired: true }, '报名资格待开放', '报名资格暂未开放核验'],
  [{ maxParticipants: 2, _count: { registrations: 2 } }, '报名已满', '报名已满'],
  [{ registrationDeadline: undefined }, '报名时间待确认', '报名时间待确认'],
  [{ registrationDeadline: '不久' }, '报名时间待确认', '暂未开放报名'],
  [{ registrationDeadline: '2026-05-20T04:00Z' }, '报名已截止', '报名已截止'],
  [{ status: 'IN_PROGRESS' }, '进行中', '暂未开放报名'],
  [{ status: 'DRAFT' }, undefined, '暂未开放报名'],
])('with %o the card says %s, and the detail page %s', (change, onCard, onDetail) => {
  expect(buildCompetitionCard({ ...open, ...change }, now)?.statusLabel).toBe(onCard)
  expect(detailActionState({ ...open, ...change }, undefined, now).label).toBe(onDetail)
})

test.each([
  [{ prizeConfig: [{ description: '歙砚', prize: 100 }] }, '拟设奖项：歙砚'],
  [{ prizeConfig: [{ prize: 1250 }] }, '拟设冠军奖项12.50元'],
  [{ prizeConfig: [{ prize: 0 }], totalPrize: 5000 }, '拟设奖项总额50元'],
  [{}, '奖项待公布'],
])('the prize of %o', (prizes, text) => {
  expect(prizeText({ ...open, ...prizes })).toBe(text)
})

test('an invitation is passed on trimmed and encoded, unless it is too long', () => {
  const invite = readInviteParams({ inviterId: 'x'.repeat(129), inviteCode: ' 关&雎 ' })
  expect(appendInviteParams('/a?id=1', invite)).toBe(`/a?id=1&inviteCode=${encodeURIComponent('关&雎')}`)
})

test.each([
  [49, '见习分析师', 98, 1],
  [50, '初级分析师', 0, 100],
  [800, '资深分析师', 100, 0],
])('%i honour points', (points, label, progress, toNext) => {
  expect(analystTierOf(points)).toMatchObject({ info: { label }, progress, toNext })
})

const twoRounds: CompetitionResults = {
  answers: [true, true, false].map((isCorrect, index) => ({
    roundId: 'a',
    questionId: `${index}`,
    isCorrect,
    duration: 41,
  })),
  totalScores: [
    { roundId: 'a', totalScore: 20 },
    { roundId: 'b', totalScore: 5 },
  ],
  rankings: [{ id: 'r', userId: 'u', roundId: 'a', rank: 4, status: 'ELIMINATED', certificateUrl: '/c' }],
}
const overall = { id: 'o', userId: 'u', rank: 2, score: 88, status: 'RUNNER_UP', certificateUrl: '/c' }
const works = { answers: [{ roundId: 'a', questionId: '1', type: 'ESSAY' }], totalScores: [], rankings: [] }

test.each([
  [
    'one round',
    twoRounds,
    'a',
    { score: 20, accuracy: 67, timeUsed: '2′03″', rankText: '本轮排名 第 4 名', certificateId: undefined },
  ],
  [
    'rounds without a total',
    twoRounds,
    undefined,
    { title: '各轮成绩汇总', score: 25, rankText: '', mayShare: false },
  ],
  [
    'an overall place',
    { ...twoRounds, rankings: [overall] },
    undefined,
    { title: '赛事总成绩', score: 88, certificateId: 'o' },
  ],
  ['a round that was not sat', twoRounds, 'c', { isBlank: true }],
  ['somebody who has only enrolled', { ...works, answers: [] }, undefined, { isBlank: true }],
  ['works that wait', works, 'a', { caption: '等待评审，无需重复提交', accuracy: undefined, timeUsed: '—' }],
])('the score sheet of %s', (_, results, roundId, sheet) => {
  expect(buildScoreSheet(results, roundId)).toMatchObject(sheet)
})

test.each([
  [{ selectedKeys: ['A', 'C'] }, 'A、C'],
  [{ selectedKey: '' }, '未作答'],
  [{ content: ' ', value: 0 }, '0'],
  [undefined, '未作答'],
])('the answer %o reads %s', (answer, text) => {
  expect(formatAnswerValue(answer)).toBe(text)
})

test('a certificate’s number', () => {
  expect(buildCertificateNumber('modeng', { ...open, finishedAt: '2026-09-28T12:00' }, 'c9x-7f2k8q1z')).toBe(
    'MO-20260928-7F2K8Q1Z',
  )
  expect(buildCertificateNumber('', { ...open, createdAt: '不详' }, '42')).toBe('VC-00000000-00000042')
})
