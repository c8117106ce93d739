import { beijingNow, inBeijing } from '@server/base/beijingTime'
import { castLuck } from '@server/charts/engines/bazi/luckCycles'
import { computeFourPillars } from '@/charts/calendar/fourPillars'
import { findSolarTermTime, toBeijingClock, toBeijingInstant } from '@/charts/calendar/solarTerms'
import { pairAt } from '@/charts/calendar/stemsBranches'
import { addDays, type CalendarDate, toDayNumber } from '@/charts/calendar/wallClock'
import { formatMonthDay } from '@/core/format'
import { readBirth } from '@/workspace/clients/client'
import { type Client, lastContactOf, listServeLogs, quietDays } from './clients'

/** A reason to write to a client. */
export interface Occasion {
  kind: string
  due: Date
  /** For the practitioner: what it is about. */
  hint: string
  /** For the client. It leaves out what only the practitioner was to read. */
  letter: string
}

const morningOf = ({ year, month, day }: CalendarDate) => new Date(toBeijingInstant(year, month, day, 9, 0))
const daysUntil = (date: CalendarDate) => toDayNumber(date) - toDayNumber(beijingNow())

/** The next start of spring, which may be today. */
export function findLichun() {
  const date = [0, 1]
    .map((years) => toBeijingClock(findSolarTermTime(beijingNow().year + years, '立春')))
    .find((one) => daysUntil(one) >= 0)!
  return { year: date.year, due: morningOf(date), daysUntil: daysUntil(date) }
}

/** From three days before until three days after. */
function findBirthday({ name, birth }: Client): Occasion | undefined {
  const born = readBirth(birth)
  if (!born) return undefined
  const date = [-1, 0, 1]
    .map((years) => ({ ...born, year: beijingNow().year + years }))
    .find((one) => Math.abs(daysUntil(one)) <= 3)
  if (!date) return undefined
  const [due, days] = [morningOf(date), daysUntil(date)]
  const day = days ? formatMonthDay(inBeijing(due)) : '今日'
  const opening = days < 0 ? `${day}是您的生日，补上一声迟到的祝福` : `${day}是您的生日，向您道一声贺`
  return {
    kind: 'BIRTHDAY',
    due,
    hint: `${day}生辰，可道一声贺，问问近来可好。`,
    letter: `${name}，${opening}。愿新的一岁起居安稳，所忙的事都有着落。`,
  }
}

/** Needs the hour of birth and the gender. */
function findLuckCycleFrom(year: number, { birth = '', gender }: Client) {
  const born = readBirth(birth)
  if (!born || !gender || !birth.includes(':')) return undefined
  const pillars = computeFourPillars(born.year, born.month, born.day, born.hour, born.minute)
  return castLuck(born, pillars, gender === 'male').daYun?.find(({ startYear }) => startYear === year)
}

/** In the two weeks before the start of spring. A year that also opens a new luck cycle is announced as that. */
function findNewYear(client: Client, lichun: ReturnType<typeof findLichun>): Occasion | undefined {
  if (!client.birth || lichun.daysUntil > 14) return undefined
  const { year, due } = lichun
  const { gan, zhi } = pairAt(year - 4)
  const change = `${formatMonthDay(inBeijing(due))}立春，交入${gan}${zhi}年`
  const cycle = findLuckCycleFrom(year, client)
  if (!cycle)
    return {
      kind: 'LICHUN',
      due,
      hint: `${change}，可问问新一年的打算。`,
      letter: `${client.name}，${change}。一年之计在于春，今年若有想做的事，得空时我们可以一起理一理。`,
    }
  const luck = `${cycle.tianGan}${cycle.diZhi}大运`
  return {
    kind: 'DAYUN',
    due,
    hint: `今年换入${luck}，可约时间回顾前十年。`,
    letter: `${client.name}，${change}。按您的八字，今年也换入${luck}。十年一步，正好回头看看，再想想往后的安排；愿意聊聊的话，随时找我。`,
  }
}

const questions: Record<string, [what: string, question: string]> = {
  consult: ['聊过', '当时挂心的事，后来可有进展？'],
  course: ['选了课', '学到哪一讲了？有读不通的地方尽管问。'],
  product: ['添了东西', '用着还顺手吗？'],
  paipan: ['排过盘', '盘上若还有没看明白的，我再给您讲讲。'],
}

/** Stays until it is done, or the client is served again. */
function findFollowUp(client: Client): Occasion | undefined {
  const [last] = listServeLogs(client)
  const date = addDays(toBeijingClock(Date.parse(lastContactOf(client))), quietDays)
  if (!last || daysUntil(date) > 0) return undefined
  const [what, question] = questions[last.type]
  return {
    kind: 'REPURCHASE',
    due: morningOf(date),
    hint: `距上次服务已 ${quietDays - daysUntil(date)} 天，可约时间回访。`,
    letter: `${client.name}，好久不见。${formatMonthDay(inBeijing(last.servedAt))}您在我这里${what}，${question}不急着回，方便时说一声就好。`,
  }
}

export function listOccasions(clients: Client[]): (Occasion & { client: Client })[] {
  const lichun = findLichun()
  return clients.flatMap((client) =>
    [findBirthday(client), findNewYear(client, lichun), findFollowUp(client)].flatMap((occasion) =>
      occasion ? { ...occasion, client } : [],
    ),
  )
}
