import { formatSeconds, twoDigits } from '@/core/format'

/** A moment of a replay as the server writes it: 00:12:30. */
export const formatMoment = (seconds: number) =>
  `${twoDigits(seconds / 3600)}:${formatSeconds(seconds % 3600)}`

/** Its seconds, also of "12:30"; 0 for what is no moment. */
export const readMoment = (text: string) =>
  text.split(':').reduce((seconds, part) => seconds * 60 + Number(part), 0) || 0
