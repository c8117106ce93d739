import { compose, quote } from '@server/ai/compose'
import { currentUser, isMember, needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { beijingNow } from '@server/base/beijingTime'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import { spendCoins } from '@server/payments/coins'
import { Hono } from 'hono'
import type { AnalysisPricing, SchoolAnalysis } from '@/charts/bazi/baziApi'
import { schoolPersonas } from '@/charts/bazi/schools'
import type { ServerBaziChart } from '@/charts/bazi/serverChart'
import { listClassicPassages, passageOnStem } from './baziClassics'
import { dayMasters, godNatures, godThemes, patternNotes } from './baziSayings'
import { type ChartRecord, findSameCharts } from './chartRecords'
import { badParameter, readText } from './engines/parameters'
import { findChart, readParameters } from './paipan'
import { present, sumUp } from './reports/writers/reading'

type Reading = SchoolAnalysis & { recordId: string }

const priceCoin = 30

const readings = keep((): (Reading & { userId: string })[] => [])

export const routes = new Hono()

/** Those of this record, and one's own of the same birth: cast anew, it is no other chart. */
function readingsOf(record: ChartRecord, readerId?: string): Reading[] {
  const sameBirth = findSameCharts(record, ['name']).map(({ id }) => id)
  return readings.records
    .filter(
      ({ recordId, userId }) =>
        recordId === record.id || (userId === readerId && sameBirth.includes(recordId)),
    )
    .map(({ userId, ...reading }) => reading)
}

routes.get('/paipan/records/:id/analyses', async (c) => {
  const reader = currentUser(c)
  const items = readingsOf(await findChart(c, c.req.param('id')), reader?.id)
  const pricing: AnalysisPricing = {
    firstFree: !items.length,
    isMember: isMember(reader),
    priceCoin,
  }
  return c.json(success({ items, pricing }))
})

routes.post('/paipan/bazi/analyze', async (c) => {
  const user = needUser(c)
  const body = await readParameters(c)
  const record = await findChart(c, body.recordId)
  if (record.tool !== 'bazi') throw badParameter('这不是八字排盘记录')
  if (body.school === undefined) return c.json(success({ content: await readGenerally(record) }))
  const persona = schoolPersonas.find(({ school }) => school === body.school)
  if (!persona) throw badParameter('没有这个流派')

  // Asking twice for the same reading never costs twice.
  const others = readingsOf(record, user.id)
  const known = others.find(({ school }) => school === persona.school)
  if (known) return c.json(success({ ...known, costCoin: 0 }))

  const costCoin = !others.length || isMember(user) ? 0 : priceCoin
  if (costCoin) spendCoins(user.id, costCoin)
  const reading: Reading = {
    recordId: record.id,
    school: persona.school,
    master: persona.master,
    analysisContent: writeReading(persona.school, record.chart as ServerBaziChart),
    createdAt: new Date().toISOString(),
    costCoin,
  }
  readings.records.push({ ...reading, userId: user.id })
  return c.json(success(reading))
})

routes.post('/bazi/knowledge/for-bazi', async (c) => {
  const body = await readParameters(c)
  const passages = listClassicPassages(
    readText(body, 'dayGan'),
    readText(body, 'monthZhi'),
    readText(body, 'geju'),
  )
  return c.json(success(passages.slice(0, Number(body.limit) || 6)))
})

/** The gist of a chart, by no school in particular. It is free, and so not kept. */
async function readGenerally(record: ChartRecord): Promise<string> {
  const { readChart } = await import('./reports/writers')
  const { summary, chapters } = readChart(record, 'general')
  return compose(summary, ...present(chapters).map(({ title, claims }) => sumUp(title, present(claims))))
}

/** What each school reads first: the month, the ties between the pillars, or the person. */
function writeReading(school: string, chart: ServerBaziChart): string {
  const { siZhu, geJu, fenXiTiShi, shenSha, qiYun } = chart
  const { ri, yue } = siZhu
  const year = beijingNow().year
  const cycle =
    qiYun.daYun.find(({ startYear, endYear }) => startYear <= year && year <= endYear) ?? qiYun.daYun[0]
  const luck = `${cycle.tianGan}${cycle.diZhi}大运（${cycle.startYear}—${cycle.endYear}）`
  const master = `日主${ri.gan}，为${dayMasters[ri.gan]}。`

  if (school === 'ziping')
    return compose(
      `${master}生于${yue.zhi}月，日主在月令为“${yue.xingYun}”，取${geJu.name}。`,
      `古人论${ri.gan}：${quote(passageOnStem(ri.gan))}`,
      patternNotes[geJu.name],
      `${luck}干透${cycle.ganShiShen}，以此与格局之喜忌相参，顺则进，逆则守。`,
    )

  if (school === 'mangpai') {
    const ties = Object.values(fenXiTiShi).flat()
    const stars = [...new Set(shenSha.map(({ name }) => name))].slice(0, 4)
    return compose(
      `先看象：${ri.gan}${ri.zhi}日，${ri.nayin}；${ties.length ? `局中见${ties.slice(0, 4).join('、')}` : '四支安静，少冲少合'}。`,
      ties.some((tie) => tie.includes('冲'))
        ? '有冲则动，一生多迁变，动中取财、取名。'
        : '不冲不动，宜守一业，久则成势。',
      stars.length ? `带${stars.join('、')}，遇流年引动时见应。` : '神煞不显，以干支做功为主。',
      `眼下行${luck}，地支${cycle.diZhi}与原局相见之年，便是应期。`,
    )
  }

  const [shown, inner] = [godNatures[yue.ganShiShen], godNatures[yue.zhiShiShen]]
  return compose(
    `${master}这是性格的底色，不是命运的判决。`,
    `月柱看你怎样做事。天干是${yue.ganShiShen}：${shown.trait}。地支是${yue.zhiShiShen}：${inner.work}，这类事最容易得到认可。`,
    `现在走${luck}，这十年的主题是${godThemes[cycle.ganShiShen]}。做重大决定前，先问自己：这是我的节奏，还是别人的期待？`,
  )
}

addPersonalData('profile', 'chartReadings', ownRecords(readings))
