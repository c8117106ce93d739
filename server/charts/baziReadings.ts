import { compose, quote } from '@server/ai/compose'
import { currentUser, isMember, needUser } from '@server/base/accounts'
import { success } from '@server/base/answers'
import { addPersonalData, ownRecords } from '@server/base/personalData'
import { keep } from '@server/base/records'
import { spendCoins } from '@server/payments/coins'
import { Hono } from 'hono'
import type { AnalysisPricing, SchoolAnalysis } from '@/charts/bazi/baziApi'
import { schoolPersonas } from '@/charts/bazi/schools'
import type { ServerBaziChart } from '@/charts/bazi/serverChart'
import { listClassicPassages, passageOnStem } from './baziClassics'
import { badParameter, readText } from './engines/parameters'
import { findChart, readParameters } from './paipan'

type Reading = SchoolAnalysis & { recordId: string }

const priceCoin = 30

const readings = keep((): (Reading & { userId: string })[] => [])

export const routes = new Hono()

const readingsOf = (recordId: string): Reading[] =>
  readings.records.filter((reading) => reading.recordId === recordId).map(({ userId, ...reading }) => reading)

routes.get('/paipan/records/:id/analyses', async (c) => {
  const { id } = await findChart(c, c.req.param('id'))
  const items = readingsOf(id)
  const pricing: AnalysisPricing = {
    firstFree: !items.length,
    isMember: isMember(currentUser(c)),
    priceCoin,
  }
  return c.json(success({ items, pricing }))
})

routes.post('/paipan/bazi/analyze', async (c) => {
  const user = needUser(c)
  const body = await readParameters(c)
  const record = await findChart(c, body.recordId)
  const persona = schoolPersonas.find(({ school }) => school === body.school)
  if (!persona) throw badParameter('没有这个流派')

  // Asking twice for the same reading never costs twice.
  const others = readingsOf(record.id)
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

const dayMasters: Record<string, string> = {
  甲: '参天大木，性直向上，重原则、肯担当',
  乙: '花草藤萝，柔中有韧，善借势、会变通',
  丙: '太阳之火，热情明朗，待人大方、来得直接',
  丁: '灯烛之火，内心细腻，专注持久、照亮近处',
  戊: '城墙之土，厚重守信，沉得住气、慢热可靠',
  己: '田园之土，温和包容，勤恳务实、善于经营',
  庚: '刀剑之金，果断刚健，讲义气、不怕硬仗',
  辛: '珠玉之金，精致敏锐，爱惜名声、追求品质',
  壬: '江河之水，胸怀开阔，聪明好动、不拘一格',
  癸: '雨露之水，安静聪慧，心思深、善于体察',
}

const patternNotes: Record<string, string> = {
  正官格: '官星当令，喜财来生、印来护，最忌伤官相见。行事循规矩，宜走有章法、重信誉的路。',
  七杀格: '杀星当令，喜食神制伏或印星化解。有制则为权柄，无制则为压力，先立规矩再图进取。',
  正印格: '印星当令，喜官杀来生，忌财星破印。读书、资质、长辈是一生的靠山。',
  偏印格: '偏印当令，喜财星调和，忌遇食神而夺。长于钻研冷门学问，须防思虑过多。',
  食神格: '食神当令，喜见财星流通，忌偏印来夺。以才艺和口碑立身，福气在从容二字。',
  伤官格: '伤官当令，喜佩印或生财，忌直面官星。才气外露，贵在有处施展、有度收束。',
  正财格: '财星当令，喜身强能任、官星护卫，忌比劫争夺。勤俭积累，稳中得利。',
  偏财格: '偏财当令，喜身强与食伤来生，忌比劫分夺。交游广、机会多，见好要收。',
  建禄格: '月令建禄，身有根气，须另取财官食伤为用。凡事靠自己挣来，宜早立业。',
  羊刃格: '月令羊刃，气盛而刚，喜官杀驾驭。遇事能扛，须防意气与破耗。',
  月劫格: '月令逢劫，同辈助力与竞争并存，喜官星约束、食伤疏泄。合伙先把账目说清。',
}

/** What each school reads first: the month, the ties between the pillars, or the person. */
function writeReading(school: string, chart: ServerBaziChart): string {
  const { siZhu, geJu, fenXiTiShi, shenSha, qiYun } = chart
  const { ri, yue } = siZhu
  const year = new Date().getFullYear()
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

  return compose(
    `${master}这是性格的底色，不是命运的判决。`,
    `月柱是${yue.ganShiShen}与${yue.zhiShiShen}，说明你做事的习惯与最容易得到认可的方式。`,
    `现在走${luck}，主题是“${cycle.ganShiShen}”。做重大决定前，先问自己：这是我的节奏，还是别人的期待？`,
  )
}

addPersonalData('profile', 'chartReadings', ownRecords(readings))
