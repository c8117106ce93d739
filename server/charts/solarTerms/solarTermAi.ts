import { helpFirst } from '@server/ai/helpFirst'
import { Refusal, success } from '@server/base/answers'
import { readBody, readText, readWords } from '@server/base/readBody'
import { Hono } from 'hono'

export const routes = new Hono()

routes.use(
  '/solar-term/ai',
  helpFirst('question', (text) => ({ text })),
)

/** Open to visitors, as the page is: it reads and keeps nothing of a person. */
routes.post('/solar-term/ai', async (c) => {
  const body = await readBody(c)
  const { findSolarTerm } = await import('@/charts/seasons/terms/solarTermTable')
  const term = findSolarTerm(readText(body.jieqi))
  if (!term) throw new Refusal('没有这个节气')

  if (body.mode === 'poem') {
    const { appreciatePoem } = await import('./poemAnswer')
    return c.json(success({ text: appreciatePoem(term) }))
  }
  if (body.mode !== 'health') throw new Refusal('不支持这种提问')
  const question = readWords(body.question, '问题', 200)
  const { answerHealthQuestion } = await import('./healthAnswer')
  return c.json(success({ text: answerHealthQuestion(question, term, readText(body.constitution)) }))
})
