import { app } from '@server/app'
import {
  classicistId,
  endSessions,
  memberId,
  newcomerId,
  physicianId,
  poetId,
  practitionerId,
  readerId,
  startSession,
  stationMasterId,
} from '@server/base/accounts'
import { erasePersonalData, readPersonalData } from '@server/base/personalData'
import { grantRight } from '@server/base/rights'
import { listCatalogue } from '@server/catalogue/catalogue'
import { addMember, findMember, removeMember } from '@server/circles/browse/memberships'
import { isPublic, posts } from '@server/circles/posts/posts'
import { setMark, toPerson } from '@server/content/marks'
import { callAs } from '@server/testing/callAs'
import { uploadAs } from '@server/testing/uploadAs'
import { creatorPartOf } from '@server/video/creatorSettings'
import { expect, test } from 'vitest'
import { answerRequest, askForFriendship } from './friends'

const getSignature = async (userId: string) => (await callAs(userId, 'POST /im/user-sig', {})).data.userSig

async function commandWith(userSig: string, name: string, body: object = {}) {
  const headers = { 'X-Chat-Signature': userSig }
  return (
    await app.request(`/api/v1/dev/chat/${name}`, { method: 'POST', headers, body: JSON.stringify(body) })
  ).json()
}
const command = async (userId: string, name: string, body?: object) =>
  commandWith(await getSignature(userId), name, body)

const write = (fromId: string, toUserId: string, text = '幸会') =>
  callAs(fromId, 'POST /im/fallback/c2c/send', { toUserId, text })
const history = async (userId: string, otherId: string) =>
  (await callAs(userId, `GET /im/fallback/c2c/history?toUserId=${otherId}`)).data.messages

const [stranger, teacher] = [newcomerId, physicianId]
const follow = (userId: string, otherId: string) => setMark('follow', userId, toPerson(otherId))

function befriend() {
  askForFriendship(stranger, '13800000009', '')
  answerRequest(teacher, stranger, true)
}
function closeInbox() {
  creatorPartOf(teacher).privacy.allowDm = false
}
function buyCourse() {
  const course = listCatalogue('course').find(({ author }) => author?.id === teacher)!
  grantRight({ userId: stranger, kind: 'COURSE', targetId: course.id, refId: 'bought' })
}

test.each<[string, () => unknown, number[]]>([
  ['a stranger', () => {}, [200, 403, 403]],
  ['a follower', () => follow(stranger, teacher), [200, 403, 403]],
  ['a stranger who was written to', () => write(teacher, stranger), [200, 200, 403]],
  [
    'who follows and is followed',
    () => [follow(stranger, teacher), follow(teacher, stranger)],
    [200, 200, 200],
  ],
  ['a friend', befriend, [200, 200, 200]],
  ['a student', buyCourse, [200, 200, 200]],
  ['a member of the same circle', () => addMember('109', stranger), [200, 200, 200]],
  ['a student of who takes no messages', () => [buyCourse(), closeInbox()], [403, 403, 403]],
  ['a friend of who takes no messages', () => [befriend(), closeInbox()], [200, 200, 200]],
  ['who was written to by who takes none', () => write(teacher, stranger).then(closeInbox), [200, 200, 403]],
  [
    'a friend who was blocked',
    () => [befriend(), setMark('block', teacher, toPerson(stranger))],
    [403, 403, 403],
  ],
])('%s sends a text, another through the chat service, and a picture', async (_, prepare, codes) => {
  await prepare()
  const answers = [
    await write(stranger, teacher),
    await command(stranger, 'sendText', { to: { type: 'C2C', id: teacher }, text: '在吗' }),
    await callAs(stranger, 'POST /im/c2c/image', {
      toUserId: teacher,
      imageUrl: await uploadAs(stranger, 'image/png'),
    }),
  ]
  expect(answers.map(({ code }) => code)).toEqual(codes)
})

test.each(['https://pictures.example/1.png', 'https://pictures.example/api/v1/uploads/'])(
  'a picture at %s, which would tell its owner who reads, is refused',
  async (address) => {
    befriend()
    const id = (await uploadAs(stranger, 'image/png')).split('/').at(-1)
    const picture = { toUserId: teacher, imageUrl: address + (address.endsWith('/') ? id : '') }
    expect((await callAs(stranger, 'POST /im/c2c/image', picture)).message).toBe('图片地址无效')
  },
)

test('clearing a chat leaves the other side its messages, and gives no second greeting', async () => {
  await write(stranger, teacher)
  await callAs(stranger, `DELETE /im/fallback/conversations/${teacher}`)
  expect(await history(stranger, teacher)).toEqual([])
  expect((await write(stranger, teacher)).code).toBe(403)
  expect((await command(teacher, 'getConversations')).data).toMatchObject([
    { conversationID: `C2C${stranger}`, unreadCount: 1 },
  ])
  expect(await history(memberId, teacher)).toEqual([])
})

test('a device that was signed out reads no more, though its owner has signed in again', async () => {
  const userSig = await getSignature(readerId)
  endSessions(readerId)
  startSession(readerId)
  expect((await commandWith(userSig, 'getConversations')).code).toBe(401)
})

const groupId = 'MD103'
const group = { type: 'GROUP', id: groupId }

test.each<[string, string, string, object]>([
  ['an outsider', stranger, 'getMessages', { of: group }],
  ['an outsider', stranger, 'getMembers', { groupId }],
  ['an outsider', stranger, 'sendText', { to: group, text: '借过' }],
  ['an outsider', stranger, 'joinRoom', { groupId }],
  ['a member whose year is over', poetId, 'getMessages', { of: { type: 'GROUP', id: 'MD101' } }],
  ['a member', readerId, 'updateGroup', { groupId, changes: { name: '我的群' } }],
  ['an admin', stationMasterId, 'removeMember', { groupId, userId: readerId }],
  ['an admin', stationMasterId, 'changeOwner', { groupId, userId: stationMasterId }],
  ['an admin', stationMasterId, 'dismissGroup', { groupId }],
])('%s (%s) may not %s', async (_, userId, name, body) => {
  expect((await command(userId, name, body)).code).toBe(403)
})

test('who was removed hears no more of a group, until they join its circle anew', async () => {
  const after = (await command(readerId, 'login', { userId: readerId })).data
  await command(classicistId, 'removeMember', { groupId, userId: readerId })
  await command(classicistId, 'sendText', { to: group, text: '继续读' })
  expect((await command(readerId, 'news', { after })).data.received).toEqual([])
  expect((await command(memberId, 'news', { after })).data.received).toHaveLength(1)

  removeMember(findMember('103', readerId)!)
  addMember('103', readerId)
  expect((await command(readerId, 'getGroup', { groupId })).data.memberCount).toBe(47)
})

test('a person’s own messages are exported, and go with their account', async () => {
  const exported = JSON.stringify((await readPersonalData(readerId, 'comments')).messages)
  expect(exported).toContain('在成都')
  expect(exported).not.toContain('能排，但要排两张')
  erasePersonalData(readerId)
  expect(JSON.stringify(await history(practitionerId, readerId))).not.toContain('在成都')
})

test('a person’s page shows the posts of a closed circle to its members only', async () => {
  const { id, authorId } = posts.records.find((post) => post.circleId === '103' && !isPublic(post))!
  const seenBy = async (userId?: string) =>
    (await callAs(userId, `GET /users/${authorId}/published`)).data.list
  expect(await seenBy(readerId)).toContainEqual(expect.objectContaining({ id }))
  expect(await seenBy(undefined)).not.toContainEqual(expect.objectContaining({ id }))
})
