import { Refusal, success } from '@server/base/answers'
import { cutPage } from '@server/base/cutPage'
import { readBody, readText, readWhole } from '@server/base/readBody'
import { Hono } from 'hono'
import { type BaziCase, joinPillars, listPillars, pillarNames, toCaseChart } from '@/charts/cases/baziCase'
import type { SimilarCase } from '@/charts/cases/caseLibraryApi'
import { caseQualityScore } from '@/charts/cases/caseSubmission'
import { attempts, listApproved, type StoredCase } from './caseRecords'

export function needCase(id: string): StoredCase {
  const found = listApproved().find((one) => one.id === id)
  if (!found) throw new Refusal('案例不存在或尚未收录', 404, 404)
  return found
}

/** All six aspects, a commentary, and more years than the score rewards. */
const isPremium = (one: StoredCase) =>
  caseQualityScore(one) === 100 && Boolean(one.commentary) && one.events.length > 5

/** Field by field: neither the answer nor who has submitted it may slip out. */
function describeCase(one: StoredCase): BaziCase {
  const { id, title, source, gender, era, birthYear, birthMonth, birthDay, birthHour } = one
  return {
    ...{ id, title, source, gender, era, birthYear, birthMonth, birthDay, birthHour },
    ...toCaseChart(listPillars(one)),
    isPremium: isPremium(one),
    attemptCount: one.pastAttempts + attempts.records.filter(({ caseId }) => caseId === id).length,
    availableMethods: birthYear ? ['BAZI', 'ZIWEI', 'MINGLI'] : ['BAZI', 'MINGLI'],
  }
}

export const routes = new Hono()

routes.get('/bazi-cases', (c) => {
  const { source, keyword = '', premiumOnly, method } = c.req.query()
  const found = listApproved()
    .map(describeCase)
    .filter((one) => (!source || one.source === source) && (!premiumOnly || one.isPremium))
    .filter((one) => !method || one.availableMethods.includes(method))
    .filter((one) => [one.title, one.era, joinPillars(one)].some((text) => text?.includes(keyword)))
  return c.json(success(cutPage(c, found)))
})

routes.get('/bazi-cases/:id', (c) => c.json(success(describeCase(needCase(c.req.param('id'))))))

/** Lives that began with the same day pillar and two more of the others. */
routes.post('/bazi-cases/similar', async (c) => {
  const { year, month, day, hour, limit } = await readBody(c)
  const asked = [year, month, day, hour].map(readText)
  const similar = listApproved().flatMap((one): SimilarCase[] => {
    const samePillars = pillarNames.filter((_, index) => listPillars(one)[index] === asked[index])
    const isSimilar = samePillars.length >= 3 && samePillars.includes('日')
    return isSimilar ? [{ id: one.id, title: one.title, source: one.source, samePillars }] : []
  })
  return c.json(success({ items: similar.slice(0, readWhole(limit, 1, 50) ?? 5), total: similar.length }))
})
