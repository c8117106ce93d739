import { currentUser, describePerson } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { answerPage } from '@server/base/cutPage'
import { bindPdf, writePdfText } from '@server/base/pdf'
import { newestFirst } from '@server/base/records'
import { grantRight, hasRight, rights } from '@server/base/rights'
import { servePieces } from '@server/base/servePieces'
import { readSigned, signFor } from '@server/base/signedAddress'
import { countStudents } from '@server/courses/catalogue/access'
import { courses, isListed } from '@server/courses/catalogue/courses'
import { readSample } from '@server/courses/learning/media'
import { findCertified } from '@server/courses/teaching/certifications'
import { addOrderKind } from '@server/orders/orderKinds'
import { onOrderUndone } from '@server/orders/orders'
import { addReceiptReader } from '@server/payments/apple/recovery'
import { addCashPrice } from '@server/payments/digitalCash'
import { Hono } from 'hono'
import { findActiveMember, instituteName } from './members'
import { type Content, contents, findContent, readLines } from './shelf'

const kind = 'INSTITUTE_CONTENT'
const coinsPerYuan = 10
const trialParagraphs = 2
/** Stands for whoever has shown the App Store's receipt, and has no account. */
const receiptHolder = 'receipt'

function needContent(id: string): Content {
  const content = findContent(id)
  if (!content) throw new Refusal('内容不存在或已下架', 404, 404)
  return content
}

const mayRead = ({ id, priceYuan, authorId }: Content, userId = '') =>
  !priceYuan || [authorId, receiptHolder].includes(userId) || hasRight(userId, kind, id)

function describeContent(content: Content, userId?: string) {
  const { id, title, contentType, summary, priceYuan, oldReaders, createdAt } = content
  const buyers = rights.records.filter((right) => right.kind === kind && right.targetId === id)
  return {
    id,
    title,
    contentType,
    summary,
    createdAt,
    price: Math.round(priceYuan * coinsPerYuan),
    purchased: mayRead(content, userId),
    purchaseCount: oldReaders + buyers.length,
  }
}

/** As much of it as this person may have: a text, or the address of a file. */
async function readBodyOf(content: Content, userId = ''): Promise<string> {
  const isWhole = mayRead(content, userId)
  if (content.contentType === 'ARTICLE')
    return (await readLines(content)).slice(0, isWhole ? undefined : trialParagraphs).join('\n')
  return isWhole ? `/api/v1/institute-files/${content.id}?${signFor(userId, content.id)}` : ''
}

async function writeHandout(content: Content): Promise<string> {
  const [red, ink] = ['0.62 0.2 0.16', '0.17 0.17 0.17']
  const lines = (await readLines(content)).map((line, index) => {
    const y = 700 - index * 30
    const isHeading = line[1] === '　'
    return isHeading ? writePdfText(line, 64, y, 14, red) : writePdfText(line, 92, y, 12, ink)
  })
  const byline = `${instituteName}　${describePerson(content.authorId).nickname}`
  const head = [writePdfText(content.title, 64, 770, 22, ink), writePdfText(byline, 64, 744, 11, ink)]
  return bindPdf([...head, ...lines].join('\n'), 595, 842)
}

addCashPrice(kind, (id) => findContent(id)?.priceYuan)

addOrderKind(kind, {
  describe(targetId, user) {
    const content = needContent(targetId)
    if (mayRead(content, user.id)) throw new Refusal('你已可阅读此内容，无需购买')
    return { title: content.title, price: content.priceYuan }
  },
  deliver: ({ userId, targetId, id }) => grantRight({ userId, kind, targetId, refId: id }),
  apple: { businessType: kind, productType: 'NON_CONSUMABLE' },
})

onOrderUndone((order) => {
  if (order.type === kind) rights.records = rights.records.filter(({ refId }) => refId !== order.id)
})

addReceiptReader(kind, async (id) => {
  const content = needContent(id)
  const { title, contentType } = content
  return { kind, title, contentType, content: await readBodyOf(content, receiptHolder) }
})

export const routes = new Hono()

routes.get('/institute/contents', (c) => {
  const type = c.req.query('type')
  const userId = currentUser(c)?.id
  const found = contents.records.filter(({ contentType }) => !type || contentType === type)
  return answerPage(
    c,
    found.map((content) => describeContent(content, userId)),
  )
})

routes.get('/institute/contents/:id', async (c) => {
  const content = needContent(c.req.param('id'))
  const userId = currentUser(c)?.id
  const author = describePerson(content.authorId)
  return c.json(
    success({ ...describeContent(content, userId), author, content: await readBodyOf(content, userId) }),
  )
})

routes.get('/institute-files/:id', async (c) => {
  const content = needContent(c.req.param('id'))
  const userId = readSigned(c, content.id)
  if (userId === undefined || !mayRead(content, userId)) throw new Refusal('地址已失效', 403, 403)
  if (content.contentType === 'VIDEO')
    return servePieces(c, await readSample(`${content.file}.mp4`), 'video/mp4')
  return c.body(await writeHandout(content), 200, { 'Content-Type': 'application/pdf' })
})

/** The filmed courses of those who hold a lecturer's seat. */
routes.get('/institute/lectures', (c) => {
  const lectures = courses.records.flatMap((course) => {
    const { id, title, intro, cover, price, createdAt, teacherId } = course
    const member = findActiveMember(teacherId)
    if (member?.seatType !== 'LECTURE' || course.type !== 'VIDEO' || !isListed(course)) return []
    const { verifiedTitle } = findCertified(teacherId) ?? {}
    const lecturer = { ...describePerson(teacherId), lecturerLevel: member.lecturerLevel, verifiedTitle }
    return { id, title, intro, cover, price, createdAt, lecturer, studentCount: countStudents(course) }
  })
  return answerPage(c, lectures.sort(newestFirst))
})
