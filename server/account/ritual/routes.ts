import { currentUser, needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { addDeskPanel } from '@server/base/deskPanels'
import { daysAgo, keep } from '@server/base/records'
import { Hono } from 'hono'
import { html } from 'hono/html'
import type { SolarTermInfo } from '@/account/ritual/ritualApi'
import { solarTermBadges } from '@/account/ritual/solarTermBadges'
import type { TermMoment } from '@/charts/seasons/termMoments'
import { listFirstParticipations, listParticipations, participations } from './participations'

/** While it is on, today is the day of the term in force. */
const rehearsal = keep(() => ({ isOn: false }))

async function findToday() {
  const { findTermsToday } = await import('./termDay')
  const { last, isItsDay, next } = findTermsToday(Date.now())
  return { term: isItsDay || rehearsal.records.isOn ? last : undefined, next }
}

const describeTerm = ({ name, year, dateText, info }: TermMoment): SolarTermInfo => ({
  name,
  date: `${year}年${dateText}`,
  poem: info.poem.lines[0],
  sanHou: info.sanhou.map((pentad) => pentad.name).join('，'),
  custom: info.customs.join('、'),
  health: info.healthDaily,
})

const hasTakenPart = (userId: string, term: TermMoment) =>
  listParticipations(userId).some(({ termName, year }) => termName === term.name && year === term.year)

export const routes = new Hono()

routes.get('/solar-term/today', async (c) => {
  const user = currentUser(c)
  const { term, next } = await findToday()
  return c.json(
    success({
      isSolarTermDay: Boolean(term),
      current: term && describeTerm(term),
      next,
      myParticipated: Boolean(user && term && hasTakenPart(user.id, term)),
    }),
  )
})

routes.get('/solar-term/my', (c) => {
  const { id } = needUser(c)
  const participated = listParticipations(id).map(({ termName, year }) => ({ termName, year }))
  return c.json(success({ totalUniqueTerms: listFirstParticipations(id).length, participated }))
})

/** Sent again, as after a lost answer, it counts nothing twice. */
routes.post('/solar-term/participate', async (c) => {
  const { id } = needUser(c)
  const { term } = await findToday()
  if (!term) throw new Refusal('今日不是节气日')
  const before = listFirstParticipations(id).length
  if (!hasTakenPart(id, term))
    participations.records.push({ userId: id, termName: term.name, year: term.year, createdAt: daysAgo(0) })
  const totalTerms = listFirstParticipations(id).length
  const awarded = solarTermBadges.filter(({ terms }) => before < terms && terms <= totalTerms)
  return c.json(success({ totalTerms, newAchievements: awarded.map(({ code }) => code) }))
})

addDeskPanel(
  '节气仪式',
  () =>
    html`<form method="post" action="/api/v1/dev/term-day">
      <button name="answer" value="${rehearsal.records.isOn ? 'off' : 'on'}">
        ${rehearsal.records.isOn ? '恢复真实日期' : '把今天当作节气日'}
      </button>
    </form>`,
)

routes.post('/dev/term-day', async (c) => {
  rehearsal.records.isOn = (await c.req.parseBody()).answer === 'on'
  return c.redirect('/api/v1/dev/desk', 303)
})
