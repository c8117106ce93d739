import { Refusal } from '@server/base/answers'
import { beijingNow } from '@server/base/beijingTime'
import { readOptional, readText, readWhole, readWords } from '@server/base/readBody'
import { sixtyJiazi } from '@/charts/calendar/stemsBranches'
import { isRealMoment } from '@/charts/calendar/wallClock'
import { type CaseBirth, type CaseEvent, countAspects, toCaseChart } from '@/charts/cases/baziCase'
import { type CaseSubmission, castCasePillars } from '@/charts/cases/caseSubmission'
import { firstCastYear } from './caseRecords'
import { readAspects } from './readAspects'

type Body = Record<string, unknown>

const thisYear = () => beijingNow().year

function readBirth(body: Body, pillars: string[]): CaseBirth | undefined {
  if (body.birthYear === undefined) return undefined
  const [year, month, day, hour] = [body.birthYear, body.birthMonth, body.birthDay, body.birthHour].map(
    Number,
  )
  if (!readWhole(year, firstCastYear, thisYear()) || !isRealMoment({ year, month, day, hour, minute: 0 }))
    throw new Refusal('出生时间无效')
  const birth = { birthYear: year, birthMonth: month, birthDay: day, birthHour: hour }
  if (castCasePillars(birth).join() !== pillars.join()) throw new Refusal('四柱与出生时间不符')
  return birth
}

function readEvent(sent: unknown, since = 1): CaseEvent {
  const event = readWords(Object(sent).event, '大事', 60)
  const year = readWhole(Object(sent).year, since, thisYear())
  if (!year) throw new Refusal(`「${event}」的年份应在出生之后、今年以内`)
  return { year, event }
}

export function readSubmission(body: Body): Omit<CaseSubmission, 'consent'> {
  if (body.consent !== true) throw new Refusal('请先确认已获当事人同意')
  const pillars = [body.yearPillar, body.monthPillar, body.dayPillar, body.hourPillar].map(readText)
  if (!pillars.every((pillar) => sixtyJiazi.includes(pillar))) throw new Refusal('四柱须是六十甲子中的干支')
  const birth = readBirth(body, pillars)
  const life = readAspects(body.life)
  const events = (Array.isArray(body.events) ? body.events : []).map((sent) =>
    readEvent(sent, birth?.birthYear),
  )
  if (!countAspects(life) && !events.length) throw new Refusal('请至少写一项经历或一条大事')
  const texts = {
    title: readWords(body.title, '身份', 40),
    era: readOptional(body.era, '年代', 20) || undefined,
    life,
    events: events.sort((one, other) => one.year - other.year),
    commentary: readOptional(body.commentary, '断语', 1000) || undefined,
  }
  if (/1[3-9]\d{9}|\w@\w+\.\w/.test(JSON.stringify(texts)))
    throw new Refusal('请删去手机号、邮箱等可识别身份的信息')
  return { gender: body.gender === 'female' ? 'female' : 'male', ...toCaseChart(pillars), ...birth, ...texts }
}
