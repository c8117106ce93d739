import { answerWith } from '@server/testing/answerWith'
import { expect, test } from 'vitest'
import { askCircleAssistant } from './assistantApi'
import { circleKnowledgeApi } from './knowledgeApi'
import { toKnowledgeItem } from './knowledgeItem'
import { fetchUniverse, listRelatedNames } from './universe'

const serve = (data: unknown) => answerWith(() => [200, { code: 200, data }])
const long = (length: number) => '道'.repeat(length)

test.each([
  [{ content: '\n第二行' }, { title: '知识条目' }],
  [{ content: `${long(24)}\n${long(55)}` }, { title: long(24), summary: `${long(24)}\n${long(55)}` }],
  [{ content: long(81) }, { title: `${long(24)}…`, summary: `${long(80)}…` }],
  [
    { sourceType: 'video', addedAt: '乙', createdAt: '甲' },
    { sourceLabel: '其他', createdAt: '乙' },
  ],
])('the item of %j', (sent, item) => {
  expect(toKnowledgeItem(sent)).toMatchObject(item)
})

test.each([
  [[{ id: 1 }], 1],
  [{ list: [{ id: 1 }], total: 30 }, 30],
])('the total of %j', async (answer, total) => {
  serve(answer)
  expect(await circleKnowledgeApi.listPage('1')).toMatchObject({ items: [{ id: '1' }], total })
})

test('the assistant is reminded of six questions, and its sources are counted by their base', async () => {
  const sent = serve({
    answer: '',
    sources: ['global', 'global', 'post'].map((sourceType) => ({ sourceType })),
  })
  const history = Array.from({ length: 14 }, (_, turn) => ({ role: 'user' as const, content: String(turn) }))
  expect(await askCircleAssistant('1', '问', history)).toMatchObject({
    text: '抱歉，我暂时无法回答这个问题。',
    matches: { circle: 1, global: 2 },
  })
  expect(sent[0].body).toEqual({ question: '问', history: history.slice(2) })
})

test('a point names the ends of its first five links, as far as they are shown', async () => {
  serve({
    nodes: Array.from({ length: 50 }, (_, id) => ({ id: String(id), name: `星${id}` })),
    links: ['0-45', '1-0', '1-2', '0-2', '0-3', '0-4', '0-5']
      .map((link) => link.split('-'))
      .map(([source, target]) => ({ source, target })),
  })
  expect(listRelatedNames(await fetchUniverse('1'), '0')).toEqual(['星1', '星2', '星3', '星4'])
})
