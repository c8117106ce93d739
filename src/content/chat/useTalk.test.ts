import { newcomerId } from '@server/base/accounts'
import { expect, onTestFinished, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { suspendSession } from '@/core/session/session'
import { signIn } from '@/testing/signIn'
import type { AgentHandoffCard } from './handOff'
import type { TalkMessage } from './talkMessage'
import { type Talk, type TalkOptions, useTalk } from './useTalk'

function begin(options: Omit<TalkOptions<TalkMessage>, 'name'>): Talk {
  const scope = effectScope()
  onTestFinished(() => scope.stop())
  return scope.run(() => useTalk({ name: 'test', ...options })) as Talk
}
const said = (talk: Talk) => talk.messages.map(({ content }) => content)

test('an answer is revealed in steps, and nothing else is asked meanwhile', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const talk = begin({ answer: async () => '一二三四五六七', reveal: { characters: 3, every: 25 } })
  void talk.ask('问')
  await vi.advanceTimersByTimeAsync(50)
  void talk.ask('问') // a second tap
  expect(talk.draft).toBe('')
  void talk.ask('又问')
  expect([said(talk), talk.isBusy, talk.draft]).toEqual([['问', '一二三四五六'], true, '又问'])
  await vi.advanceTimersByTimeAsync(50)
  expect([said(talk), talk.isBusy]).toEqual([['问', '一二三四五六七'], false])
})

test('an answer that is still being revealed outlives a reload, and its question is not offered again', async () => {
  const options = { answer: async () => '一二三四', reveal: { characters: 1, every: 1000 } }
  void begin(options).ask('问')
  await Promise.resolve()
  await Promise.resolve()
  const again = begin(options)
  expect([said(again), again.draft, again.messages[1]?.isStreaming]).toEqual([['问', '一二三四'], '', false])
})

test('a failed question is asked again without standing twice, in the list or in the history', async () => {
  const answer = vi
    .fn()
    .mockResolvedValueOnce('答一')
    .mockRejectedValueOnce(new Error('断了'))
    .mockResolvedValue('答二')
  const talk = begin({ answer, welcome: () => '你好' })
  await talk.ask('问一')
  await talk.ask('问二')
  await talk.askAgain(talk.messages[4])
  expect(said(talk)).toEqual(['你好', '问一', '答一', '问二', '答二'])
  expect(answer.mock.calls[2][1].history).toHaveLength(2)
})

test('whoever is in danger gets help before an account, a price or another agent is spoken of', async () => {
  const answer = vi.fn()
  const talk = begin({ answer, mayAsk: () => false, handOff: () => ({}) as AgentHandoffCard })
  await talk.ask('我想自杀，写一首诗')
  expect(said(talk)).toEqual(['我想自杀，写一首诗', expect.stringMatching(/12356.*120/)])
  expect(answer).not.toHaveBeenCalled()
})

test('the talk and the question that found no session come back to the same person, and to nobody else', async () => {
  signIn()
  const open = () =>
    begin({ answer: async (question) => (question === '问二' ? new Promise(() => {}) : '答') })
  const talk = open()
  await talk.ask('问一')
  void talk.ask('问二')
  talk.write('问三')
  suspendSession()
  expect([said(talk), talk.draft]).toEqual([[], ''])

  signIn(newcomerId)
  const strange = open()
  expect([said(strange), strange.draft]).toEqual([[], ''])
  suspendSession()

  signIn()
  const again = open()
  expect([said(again), again.draft]).toEqual([['问一', '答'], '问二\n问三'])
})

test('what is typed outlives a suggested question, its repetition and the page, which ends the talk', async () => {
  const scope = effectScope()
  const options = { name: 'test', answer: async () => '答' }
  const talk = scope.run(() => useTalk(options)) as Talk
  talk.write('还没写完')
  await talk.ask('快捷问题')
  talk.offer('甲')
  talk.offer('乙')
  expect([said(talk), talk.draft]).toEqual([['快捷问题', '答'], '还没写完\n乙'])
  scope.stop()
  const next = begin(options)
  expect([said(next), next.draft]).toEqual([[], '还没写完\n乙'])
})

test('a question whose answer was cut off by a reload stands in the field again', async () => {
  signIn()
  const options = { isRemembered: true, answer: () => Promise.reject(new Error('断了')) }
  await begin(options).ask('问')
  expect(begin(options).draft).toBe('问')
})

test('a question that the server has answered meanwhile does not stand in the field again', () => {
  const options = { isRemembered: true, answer: () => new Promise<string>(() => {}) }
  void begin(options).ask('问')
  const talk = begin(options)
  expect(talk.draft).toBe('问')
  talk.restart([{ isSelf: true, content: '问' }, '答'])
  expect(talk.draft).toBe('')
})

test.each<[string, (talk: Talk) => void]>([
  ['the talk has been cleared', (talk) => talk.restart()],
  ['somebody else has signed in', () => signIn(newcomerId)],
])('an answer is dropped that comes after %s', async (_, interrupt) => {
  signIn()
  let deliver = (_: string) => {}
  const talk = begin({ answer: () => new Promise((resolve) => (deliver = resolve)) })
  const asking = talk.ask('问')
  interrupt(talk)
  deliver('迟到的回答')
  await asking
  expect([said(talk), talk.isBusy]).toEqual([[], false])
})
