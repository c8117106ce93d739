import { Refusal } from '@server/base/answers'
import { readOptional, readText, readWords } from '@server/base/readBody'
import { needPrice } from './access'

/** A time without a zone is Beijing's. */
function needMoment(value: unknown): string {
  const text = readText(value)
  const moment = Date.parse(/T[\d:]+$/.test(text) ? `${text}+08:00` : text)
  if (Number.isNaN(moment)) throw new Refusal('时间格式不正确')
  return new Date(moment).toISOString()
}

/** What the plans of a course and of an event have in common. `noun` is what a refusal calls it. */
export function readGathering(fields: Record<string, unknown>, noun: '课程' | '活动') {
  const [startTime, endTime] = [needMoment(fields.startTime), needMoment(fields.endTime)]
  if (endTime <= startTime) throw new Refusal('结束时间需晚于开始时间')
  if (Date.parse(startTime) <= Date.now()) throw new Refusal('开始时间需晚于现在')
  return {
    title: readWords(fields.title, `${noun}名称`, 60),
    intro: readOptional(fields.intro, `${noun}简介`, 2000),
    location: readWords(fields.location, `${noun}地点`, 100),
    price: needPrice(fields.price),
    startTime,
    endTime,
  }
}
