import { getJson, getJsonSilent, postJson } from '@/core/server/requestClient'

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

export const ritualApi = {
  today: () => getJsonSilent<SolarTermToday>('/solar-term/today'),
  progress: () => getJson<SolarTermProgress>('/solar-term/my'),
  participate: () => postJson<SolarTermParticipation>('/solar-term/participate'),
}
