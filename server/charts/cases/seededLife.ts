import type { AspectTexts } from '@/charts/cases/baziCase'

/** A case that the library has from the start. Its pillars are cast from `born`. */
export interface SeededLife {
  id: string
  title: string
  source: 'CELEBRITY' | 'CLASSIC' | 'CURATED' | 'USER'
  userId?: string
  gender: 'male' | 'female'
  era: string
  /** By the Gregorian calendar, also before its time. */
  born: [year: number, month: number, day: number, hour: number]
  pastAttempts: number
  life: AspectTexts
  events: Record<number, string>
  commentary?: string
  commentarySrc?: string
}
