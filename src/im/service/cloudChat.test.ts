import { answerWith } from '@server/testing/answerWith'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { signIn } from '@/testing/signIn'
import { getChatSdkClient } from './chatSdkClient'

const cloud = vi.hoisted(() => {
  const handlers = new Map<string, () => void>()
  return {
    report: (event: string) => handlers.get(event)?.(),
    on: (event: string, handler: () => void) => handlers.set(event, handler),
    setLogLevel() {},
    login: vi.fn(async () => {}),
    logout: async () => {},
    getGroupMemberList: vi.fn(),
    getMessageList: vi.fn(),
  }
})

vi.mock('@tencentcloud/chat', () => ({
  default: { create: () => cloud, EVENT: { SDK_READY: 'ready' }, TYPES: {} },
}))

const chat = getChatSdkClient()

beforeEach(() => {
  let signatures = 0
  answerWith(({ call }) => [
    200,
    {
      code: 200,
      data: call.endsWith('user-sig') && { appId: 1, userId: '7', userSig: `sig-${++signatures}` },
    },
  ])
  cloud.login.mockReset()
  signIn()
})
afterEach(() => void vi.useRealTimers())

test.each([
  ['does not answer', false],
  ['answers but never gets ready', true],
])('a service that %s fails the sign-in, and the next one has a new signature', async (_, answers) => {
  vi.useFakeTimers()
  const answer = new Promise<() => void>((asked) =>
    cloud.login.mockImplementationOnce(() => new Promise(asked)),
  )
  const failure = chat.ensureLogin().catch((error: Error) => error.message)
  const giveAnswer = await answer
  if (answers) giveAnswer()
  await vi.advanceTimersByTimeAsync(15_000)
  expect(await failure).toBe('消息服务连接超时，请重试')
  giveAnswer()

  cloud.login.mockImplementationOnce(async () => void setTimeout(cloud.report, 0, 'ready'))
  vi.useRealTimers()
  await chat.ensureLogin()
  expect(cloud.login).toHaveBeenLastCalledWith({ userID: '7', userSig: 'sig-2' })
})

test('members are read page by page, until a page brings nobody new', async () => {
  cloud.login.mockImplementation(async () => cloud.report('ready'))
  const pages = ['ab', 'bc', 'ac', 'de']
  cloud.getGroupMemberList.mockImplementation(async ({ offset }) => ({
    data: { memberList: [...pages[offset / 2]].map((userID) => ({ userID })) },
  }))
  expect((await chat.getGroupMemberList('1', 0, 2)).map(({ userID }) => userID)).toEqual(['a', 'b', 'c'])
})

test('a message that could not be sent is no part of the history', async () => {
  cloud.login.mockImplementation(async () => cloud.report('ready'))
  const messageList = ['success', 'fail', 'unSend'].map((status) => ({ ID: status, status }))
  cloud.getMessageList.mockResolvedValue({ data: { messageList } })
  expect((await chat.getC2CHistory('8')).messageList.map(({ ID }) => ID)).toEqual(['success'])
})
