import { screen } from '@testing-library/dom'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { redirectPage } from '@/core/navigation/navigation'
import { createFakeVoiceAgentRuntime } from '@/platform/fakeVoiceAgentRuntime'
import { setVoiceAgentRuntime, type VoiceCallHandlers } from '@/platform/voiceAgentRuntime'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const address = '/pkg-agent/agent/voice-call?id=b1000001-0000-0000-0000-000000000001'
const tap = async (name: string) => (await screen.findByRole('button', { name })).click()

beforeEach(() => signIn())
afterEach(() => setVoiceAgentRuntime(undefined))

/** Taps twice, and waits until the runtime is connecting. Its microphone opens with `comeUp`. */
async function beginCall() {
  const line = { isOpen: false, connects: 0, comeUp: async () => {}, handlers: {} as VoiceCallHandlers }
  setVoiceAgentRuntime({
    connect: (_, handlers) =>
      new Promise((resolve) => {
        line.connects++
        line.handlers = handlers
        line.comeUp = async () => {
          line.isOpen = true
          resolve()
          await new Promise((settled) => setTimeout(settled))
        }
      }),
    disconnect: async () => void Object.assign(line, { isOpen: false }),
  })
  await visit(address)
  await tap('开始语音通话')
  await tap('开始语音通话')
  await vi.waitUntil(() => line.connects, 10_000)
  return line
}

async function leave() {
  redirectPage('/pkg-agent/agent/yunzhu-voice-history')
  await screen.findByText('云竹语音记录')
}

test('without a runtime the call is unavailable', async () => {
  await visit(address)
  await screen.findByText('实时语音暂未开放，可以先用文字继续交流。')
})

test('a call shows its captions, and counts only finished questions', async () => {
  setVoiceAgentRuntime(createFakeVoiceAgentRuntime(1))
  await visit(address)
  await tap('开始语音通话')
  await screen.findByText('解释一个古字在原文中的意思', {}, { timeout: 15_000 })
  await tap('结束')
  await screen.findByText(/本次已记录 3 段对话/)
})

test.each(['up, leave', 'leave, up', 'up, error', 'error, up', 'up, unknown, leave'])(
  'the microphone does not stay open: %s',
  async (steps) => {
    const line = await beginCall()
    const actions: Record<string, () => unknown> = {
      leave,
      up: line.comeUp,
      error: () => line.handlers.onError({}),
      unknown: () => line.handlers.onState('paused'),
    }
    for (const step of steps.split(', ')) await actions[step]()
    expect(line).toMatchObject({ isOpen: false, connects: 1 })
    if (steps.includes('error')) await screen.findByText('实时通话异常')
  },
)
