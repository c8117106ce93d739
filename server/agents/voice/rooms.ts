import { needBot } from '@server/agents/talk/bots'
import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { Hono } from 'hono'
import { agentThemeCopy } from '@/content/agents/agentThemeTexts'
import type { ScriptedRoom } from '@/platform/fakeVoiceAgentRuntime'

export const routes = new Hono()

/** Nobody can be heard here, so the room holds a talk for the fake runtime to play: the agent's own answers. */
routes.post('/bots/:id/voice-room', async (c) => {
  needUser(c)
  const bot = needBot(c.req.param('id'))
  if (!bot.voiceEnabled) throw new Refusal('该智能体未开通语音通话')
  const { answerAs } = await import('@server/agents/talk/specialists')
  const turns = agentThemeCopy(bot).quickQuestions.map(async (question) => {
    const { content } = await answerAs(bot, question, [])
    return { question, answer: content.split('\n', 2).join('') }
  })
  const room: ScriptedRoom = { script: await Promise.all(turns) }
  return c.json(success(room))
})
