import { answerWith, isOffline } from '@server/testing/answerWith'
import { expect, test } from 'vitest'
import { normalizeCircle, toCircleDetail, toMyCircle } from './circle'
import { circleApi } from './circleApi'
import { normalizeCirclePost } from './circlePost'
import { normalizeCircleMember } from './membership'
import { toPlainWords } from './postBody'
import { toProductItem } from './shelves'

const answer = (data: unknown) => answerWith(() => [200, { code: 200, data }])
const tagged = { category: '书法', tags: ['诗词'] }

test.each<[string, object, object]>([
  ['a yearly circle is not paid once', normalizeCircle({ type: 'YEARLY', isPaid: true }), { isPaid: false }],
  [
    'without a type the flag holds',
    normalizeCircle({ isPaid: true, price: '9.9' }),
    { isPaid: true, price: 9.9 },
  ],
  ['a list prefers the category', normalizeCircle(tagged), { category: '书法' }],
  [
    'the circle itself prefers its tags',
    toCircleDetail(tagged),
    { category: '诗词', type: 'FREE', myRole: null },
  ],
  [
    'a missing text gives way',
    normalizeCirclePost({ title: ' 题 ' }),
    { content: '题', author: { name: '匿名' } },
  ],
  [
    'an empty text stays',
    normalizeCirclePost({ content: '', title: '题', user: { nickname: '' } }),
    { content: '', author: { name: '' } },
  ],
  ['a partner manages their circle', toMyCircle({ role: 'partner' }), { role: 'admin', rawRole: 'PARTNER' }],
  ['but is listed as a member', normalizeCircleMember({ role: 'PARTNER' }), { role: 'member' }],
  ['a role in any letter case', normalizeCircleMember({ role: 'Owner' }), { role: 'owner' }],
  ['goods without pictures', toProductItem({ images: [], cover: 'c' }), { cover: '' }],
])('%s', (_, record, expected) => expect(record).toMatchObject(expected))

test('a card shows the words of a post without their markup', () => {
  const written = '## 前人\n> 子曰\n\n- 朱熹\n2. 亭林\n---\n说的是**安**，3 * 4'
  expect(toPlainWords(written)).toBe('前人\n子曰\n· 朱熹\n2. 亭林\n说的是安，3 * 4')
})

test('neither an id nor a keyword can change what is asked', async () => {
  const sent = answer([])
  await circleApi.joinCircle('7/../8?x')
  await circleApi.fetchCircles({ keyword: 'a&page=9', page: 0.5 })
  expect(sent.map(({ call }) => call)).toEqual([
    'POST /circles/7%2F..%2F8%3Fx/join',
    'GET /circles?keyword=a%26page%3D9&page=1',
  ])
})

test('only a failed search passes for an empty list, and only when that is wanted', async () => {
  answerWith(isOffline)
  expect(await circleApi.fetchCircles({ keyword: '易' })).toEqual({ data: [], total: 0 })
  await expect(circleApi.fetchCircles({ keyword: '易', throwOnError: true })).rejects.toThrow()
  await expect(circleApi.fetchCircles()).rejects.toThrow()
})

test('a status that does not say yes or no is none', async () => {
  answer({ joined: 'false' })
  await expect(circleApi.fetchMembershipStatus('7', true, { throwOnError: true })).rejects.toThrow(
    '成员状态暂不可用',
  )
})
