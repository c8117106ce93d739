import { helpFirst } from '@server/ai/helpFirst'
import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readText } from '@server/base/readBody'
import { type Context, Hono } from 'hono'
import { isInterpretive, type ReportDialogue } from '@/charts/reports/chartReport'
import { answerAbout } from './answers'
import { needReport, readBook } from './reports'

export const routes = new Hono()

const reportOf = (c: Context) => needReport(c.req.param('id'), needUser(c).id)

routes.get('/paipan/report/:id/dialogue', async (c) => {
  const report = reportOf(c)
  const { sections } = (await readBook(report)).content
  const { turns, previousTurns } = report
  const placed = turns.flatMap(({ sectionId }) => sectionId || [])
  const next = sections.find((section) => isInterpretive(section) && !placed.includes(section.id))
  const dialogue: ReportDialogue = {
    turns,
    previousTurns,
    discussedSectionIds: [...new Set(placed)],
    nextSectionId: next?.id ?? null,
    nextSectionTitle: next?.title ?? null,
    lastSectionTitle: sections.find(({ id }) => id === placed.at(-1))?.title,
  }
  return c.json(success(dialogue))
})

routes.delete('/paipan/report/:id/dialogue', (c) => {
  Object.assign(reportOf(c), { turns: [], previousTurns: [] })
  return c.json(success(null))
})

routes.use(
  '/paipan/report/:id/ask',
  helpFirst('question', (answer) => ({ answer })),
)
routes.post('/paipan/report/:id/ask', async (c) => {
  const report = reportOf(c)
  const body = await readBody(c)
  const question = readText(body.question)
  if (!question || question.length > 300) throw new Refusal('问题应为 1 至 300 字')
  const asked = report.turns.map(({ content }) => content)
  const answer = answerAbout(await readBook(report), question, readText(body.sectionId), asked)
  // The last question comes again when its answer was lost on the way, and is kept once.
  if (report.turns.at(-2)?.content === question) report.turns.splice(-2)
  report.turns.push(
    { role: 'user', content: question },
    { role: 'assistant', content: answer.answer, sectionId: answer.sectionId },
  )
  return c.json(success(answer))
})
