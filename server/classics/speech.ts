import { Refusal } from '@server/base/answers'
import { readText } from '@server/base/readBody'
import { Hono } from 'hono'

const longestSentence = 120

export const routes = new Hono()

/** Fetched as a file, without a session. `rate` is how much faster than usual, such as "-25%". */
routes.get('/tts/synthesize', async (c) => {
  const text = readText(c.req.query('text'))
  if (!text || text.length > longestSentence) throw new Refusal(`朗读的文字须在 ${longestSentence} 字以内`)
  const speed = 1 + (Number.parseInt(c.req.query('rate') ?? '', 10) || 0) / 100
  const { speak } = await import('./voice')
  return c.body(await speak(text, Math.min(Math.max(speed, 0.5), 3)), 200, {
    'Content-Type': 'audio/wav',
    'Access-Control-Allow-Origin': '*',
  })
})
