import { formatClockTime, formatMonthDay } from '@/core/format'

/** 3月8日(六), with its clock when the text has one. What is no date is shown as it came. */
export function formatDay(text: string): string {
  const isBareDate = /^\d{4}-\d\d-\d\d$/.test(text)
  const moment = new Date(isBareDate ? `${text}T00:00` : text)
  if (Number.isNaN(moment.getTime())) return text
  const day = `${formatMonthDay(moment)}(${'日一二三四五六'[moment.getDay()]})`
  return isBareDate ? day : `${day} ${formatClockTime(moment)}`
}
