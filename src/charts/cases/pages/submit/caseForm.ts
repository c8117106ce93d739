import { sixtyJiazi } from '@/charts/calendar/stemsBranches'
import {
  type AspectTexts,
  type CaseBirth,
  countAspects,
  pillarNames,
  toCaseChart,
} from '@/charts/cases/baziCase'
import { type CaseSubmission, castCasePillars } from '@/charts/cases/caseSubmission'

export interface EventRow {
  /** An emptied field gives the empty text. */
  year: number | ''
  event: string
}

export interface CaseForm {
  /** Whether the chart is cast from the birth or given as pillars. Both are kept when this changes. */
  mode: 'birth' | 'pillars'
  gender: CaseSubmission['gender']
  birth: CaseBirth
  pillars: { stem: string; branch: string }[]
  title: string
  era: string
  life: AspectTexts
  events: EventRow[]
  commentary: string
  consent: boolean
}

export const makeCaseForm = (): CaseForm => ({
  mode: 'birth',
  gender: 'male',
  birth: { birthYear: 1990, birthMonth: 1, birthDay: 1, birthHour: 0 },
  pillars: pillarNames.map(() => ({ stem: '', branch: '' })),
  title: '',
  era: '',
  life: {},
  events: [],
  commentary: '',
  consent: false,
})

export const pillarsOf = ({ mode, birth, pillars }: CaseForm) =>
  mode === 'birth' ? castCasePillars(birth) : pillars.map(({ stem, branch }) => stem + branch)

export const lacksYear = ({ year, event }: EventRow) =>
  Boolean(event.trim()) && !(Number.isInteger(year) && Number(year) > 0)

export const listDatedEvents = ({ events }: CaseForm) =>
  events
    .filter((row) => row.event.trim() && !lacksYear(row))
    .map(({ year, event }) => ({ year: Number(year), event }))

/** The first thing, from the top of the form, that keeps it from being sent. */
export function findObstacle(form: CaseForm): string | undefined {
  for (const [index, pillar] of pillarsOf(form).entries()) {
    if (pillar.length < 2) return `请选全${pillarNames[index]}柱的天干与地支`
    if (!sixtyJiazi.includes(pillar)) return `${pillarNames[index]}柱「${pillar}」不在六十甲子之中`
  }
  if (!form.title.trim()) return '请填写脱敏后的身份'
  const undated = form.events.find(lacksYear)
  if (undated) return `请填写「${undated.event.trim()}」的年份`
  if (!countAspects(form.life) && !listDatedEvents(form).length) return '请至少写一项经历或一条大事'
  return form.consent ? undefined : '请先确认已获授权'
}

export const toSubmission = (form: CaseForm): CaseSubmission => ({
  gender: form.gender,
  ...toCaseChart(pillarsOf(form)),
  ...(form.mode === 'birth' && form.birth),
  title: form.title.trim(),
  era: form.era.trim() || undefined,
  life: form.life,
  events: listDatedEvents(form),
  commentary: form.commentary.trim() || undefined,
  consent: true,
})
