import { readdirSync, readFileSync } from 'node:fs'
import { Hono } from 'hono'
import type { RouterRoute } from 'hono/types'
import { expect, test } from 'vitest'
import { app } from './app'
import { readerId } from './base/accounts'
import { isMiddleware, sortRoutes } from './base/sortRoutes'
import { callAs } from './testing/callAs'

const answering = app.routes.filter((route) => !isMiddleware(route))
const nameOf = ({ method, path }: RouterRoute) => `${method} ${path}`

test('no two routes answer the same call, whatever they name their parameters', () => {
  const shapes = answering.map((route) => nameOf(route).replace(/:\w+/g, ':'))
  expect(shapes.filter((shape, index) => shapes.indexOf(shape) < index)).toEqual([])
})

test('no route is hidden by another', () => {
  const hidden = answering
    .filter(({ path }) => !path.includes('{'))
    .filter((route) => {
      const method = route.method === 'ALL' ? 'GET' : route.method
      const [matches] = app.router.match(method, route.path.replace(/:\w+\??|\*/g, 'any-id'))
      return matches.map(([[, match]]) => match).find((match) => !isMiddleware(match)) !== route
    })
  expect(hidden.map(nameOf)).toEqual([])
})

test('the most exact route comes first, and a guard before all of them', () => {
  const wanted = [
    '/a/my',
    '/a/my/:tab',
    '/a/:id{\\d+}',
    '/a/:id',
    '/a/:id/posts',
    '/a/:id/:tab',
    '/a/*',
    '/:area/my',
  ]
  const routes = new Hono()
  for (const path of [...wanted].reverse()) routes.get(path, (c) => c.text(path))
  routes.use('/a/:id/*', (_, next) => next())
  expect(sortRoutes(routes.routes).map(({ path }) => path)).toEqual(['/a/:id/*', ...wanted])
})

test('every call of the app has its route', () => {
  const inText = /\b(get|post|put|delete)Json\w*(?:<.*>)?\(\s*(?:path)?(['`])(\/.*?)\2/g
  const calls = readdirSync('src', { recursive: true, encoding: 'utf8' })
    .filter((file) => /\.(ts|vue)$/.test(file) && !file.endsWith('.test.ts'))
    .flatMap((file) => [...readFileSync(`src/${file}`, 'utf8').matchAll(inText)])
    .map(([, method, , address]) => `${method.toUpperCase()} /api/v1${address.replace(/\?.*/, '')}`)

  // What the app fills in stands for any word of a route.
  const fits = (word: string, sent: string) => word === sent || /^:|^\*$/.test(word) || sent.includes('${')
  const routes = answering.map((route) => nameOf(route).split('/'))
  const isAnswered = (call: string[]) =>
    routes.some((route) => route.length === call.length && route.every((word, at) => fits(word, call[at])))
  expect(calls.filter((call) => !isAnswered(call.split('/')))).toEqual([])
})

/** What may be sent without signing in. */
const openToVisitors = `
  /auth/sms/send /auth/login/sms /auth/login/carrier /auth/register/phone /auth/reset-password
  /apple-iap/guest/context /apple-iap/receipt-recovery/recover /apple-iap/receipt-recovery/content
  /paipan/bazi /paipan/bazi/preview /paipan/bazi/reverse /paipan/yangpan /paipan/engine/:tool
  /paipan/:tool/save /paipan/ziwei/consumer-save /bazi/knowledge/for-bazi /bazi-cases/similar
  /ai/customer-service /ai/wenxi/chat /solar-term/ai /zidian/ai /circles/search/ai /search/ai/summary
  /practitioner/reports/shared/:token/ask
  /live/rooms/:id/presence /live/rooms/:id/presence/leave /videos/:id/share
  /commission/channel-click /recommend/log /track/batch`

test('whatever else is sent, the first question is who sends it', async () => {
  const open: string[] = []
  for (const { method, path } of answering) {
    if (/GET|ALL/.test(method) || path.includes('/dev/')) continue
    const address = path.replace(/:\w+(?:\{(\w+).*?\})?/g, (_, word = '1') => word)
    const { status } = await app.request(address, { method, body: '{}' })
    if (status !== 401) open.push(path.replace('/api/v1', ''))
  }
  expect(open.sort()).toEqual(openToVisitors.trim().split(/\s+/).sort())
})

test('a body is refused before it is read when it is too large, and a text when it is too long', async () => {
  const send = async (content: string) =>
    (await callAs(readerId, 'POST /comment', { targetType: 'ARTICLE', targetId: '2001', content })).code
  expect([await send('长'.repeat(50_001)), await send('长'.repeat(2 ** 20))]).toEqual([400, 413])
})

test.each(['', 'null', '{"events":[null]}'])('what the app tells of its use may not be %j', async (body) => {
  const { status } = await app.request('/api/v1/track/batch', { method: 'POST', body })
  expect(status).toBe(400)
})
