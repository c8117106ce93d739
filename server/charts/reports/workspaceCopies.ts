import { needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { readBody } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { Hono } from 'hono'
import { isInterpretive } from '@/charts/reports/chartReport'
import { needReport, readBook } from './reports'

/** A report's chapters, for a practitioner to reword. */
interface WorkspaceCopy {
  id: string
  userId: string
  recordId: string
  chapters: { key: string; title: string; body: string }[]
}

export const workspaceCopies = keep((): WorkspaceCopy[] => [])

export const routes = new Hono()

routes.post('/practitioner/reports/import-yunzhu', async (c) => {
  const report = needReport((await readBody(c)).reportId, needUser(c).id)
  const { sections } = (await readBook(report)).content
  const { userId, recordId } = report
  // Each version is copied once, so that a lost answer leaves no twin.
  const id = `${report.id}-${report.version}`
  const chapters = sections
    .filter(isInterpretive)
    .map(({ id, title, content }) => ({ key: id, title, body: content }))
  if (!workspaceCopies.records.some((copy) => copy.id === id))
    workspaceCopies.records.push({ id, userId, recordId, chapters })
  return c.json(success({ id }))
})

addPersonalData('profile', 'workspaceCopies', ownRecords(workspaceCopies))
