import { newcomerId } from '@server/base/accounts'
import { expect, onTestFinished, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { signIn } from '@/testing/signIn'
import type { AgentHandoffCard } from './handOff'
import type { TalkMessage } from './talkMessage'
import { type Talk, type TalkOptions, useTalk } from './useTalk'

function begin(options: TalkOptions<TalkMessage>): Talk {
  const scope = effectScope()
  onTestFinished(() => scope.stop())
  return scope.run(() => useTalk(options)) as Talk
}
const said = (talk: Talk) => talk.messages.map(({ content }) => content)

test('an answer is revealed in steps, and nothing else is asked meanwhile', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const talk = begin({ answer: async () => '一二三四五六七', reveal: { characters: 3, every: 25 } })
  void talk.ask('问')
  await vi.advanceTimersByTimeAsync(50)
  void talk.ask('又问')
  expect([said(talk), talk.isBusy]).toEqual([['问', '一二三四五六'], true])
  await vi.advanceTimersByTimeAsync(50)
  expect([said(talk), talk.isBusy]).toEqual([['问', '一二三四五六七'], false])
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
