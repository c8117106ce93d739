import { needRecord, recordReader } from '@/core/server/recordReader'
import { getJsonSilent, getRecord, postForResult } from '@/core/server/requestClient'

export interface SolarTermInfo {
  name: string
  /** As it is shown. */
  date: string
  poem: string
  sanHou: string
  custom: string
  health: string
}

export interface SolarTermToday {
  isSolarTermDay: boolean
  current?: SolarTermInfo
  next: { name: string; daysUntil: number }
  myParticipated: boolean
}

export interface SolarTermProgress {
  totalUniqueTerms: number
  participated: { termName: string; year: number }[]
}

export interface SolarTermParticipation {
  totalTerms: number
  newAchievements: string[]
}

const toToday = recordReader<SolarTermToday>({
  isSolarTermDay: false,
  next: { name: '', daysUntil: 0 },
  myParticipated: false,
})
const toProgress = recordReader<SolarTermProgress>({
  totalUniqueTerms: 0,
  participated: [{ termName: '', year: 0 }],
})
const toParticipation = recordReader<SolarTermParticipation>({ totalTerms: 0, newAchievements: [''] })

export const ritualApi = {
  today: async () => toToday(needRecord(await getJsonSilent('/solar-term/today'))),
  progress: async () => toProgress(await getRecord('/solar-term/my')),
  participate: async () => toParticipation(await postForResult('/solar-term/participate')),
}
