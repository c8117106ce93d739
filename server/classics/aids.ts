import { helpFirst } from '@server/ai/helpFirst'
import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { readBody, readText } from '@server/base/readBody'
import { type Context, Hono } from 'hono'
import { needChapter, needParagraph } from './texts'

export const routes = new Hono()

routes.get('/classic/chapters/:id', async (c) => {
  const { id, bookId, title, content } = await needChapter(c.req.param('id'))
  return c.json(success({ id, bookId, title, content }))
})

routes.get('/classic/chapters/:id/segments', async (c) => {
  const { paragraphs } = await needChapter(c.req.param('id'))
  return c.json(
    success(paragraphs.map(({ id, position, original }) => ({ id, sortOrder: position, content: original }))),
  )
})

routes.get('/classic/chapters/:id/simplified', async (c) => {
  const { paragraphs } = await needChapter(c.req.param('id'))
  const { simplify } = await import('./script')
  const segments = paragraphs.map(({ position, original }) => {
    const text = simplify(original)
    return { sortOrder: position, text, converted: text !== original }
  })
  return c.json(success({ segments }))
})

routes.post('/classic/segments/:id/punctuate', async (c) => {
  needUser(c)
  const { original, text } = await needParagraph(c.req.param('id'))
  return c.json(
    success(/\p{P}/u.test(original) ? { text: original, source: 'original' } : { text, source: 'ai' }),
  )
})

/** The aids are for people who have signed in. */
async function needText(c: Context, field: string, whenEmpty: string): Promise<string> {
  needUser(c)
  const text = readText((await readBody(c))[field]).slice(0, 2000)
  if (!text) throw new Refusal(whenEmpty)
  return text
}

routes.post('/classic/translate', async (c) => {
  const text = await needText(c, 'text', '请选择要解读的文字')
  const { translate } = await import('./answers')
  return c.json(success(await translate(text, readText((await readBody(c)).context))))
})

routes.post('/classic/dictionary/lookup', async (c) => {
  const word = await needText(c, 'word', '请输入要查的字或词')
  const entry = await (await import('./dictionary')).lookUp(word)
  if (!entry) throw new Refusal('请输入一至八个汉字')
  return c.json(success(entry))
})

routes.use(
  '/classic/ask',
  helpFirst('question', (answer) => ({ answer })),
)
routes.post('/classic/ask', async (c) => {
  const question = await needText(c, 'question', '请输入问题')
  const { answerQuestion } = await import('./answers')
  return c.json(success({ answer: await answerQuestion(question) }))
})
