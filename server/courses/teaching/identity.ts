import { needUser } from '@server/base/accounts'
import { Refusal, success } from '@server/base/answers'
import { toBeijingDate } from '@server/base/beijingTime'
import { readBody, readText } from '@server/base/readBody'
import { keep } from '@server/base/records'
import { Hono } from 'hono'
import { toBeijingInstant } from '@/charts/calendar/solarTerms'

const checksPerDay = 3

/** How often each person has asked on a day. Neither name nor number is kept. */
const checks = keep(() => new Map<string, number>())

/** With no register to ask, the stand-in believes every number whose last character is right (GB 11643). */
function hasRightCheckCharacter(number: string): boolean {
  if (!/^\d{17}[\dX]$/.test(number)) return false
  const sum = [...number.slice(0, 17)].reduce((total, digit) => (total + Number(digit)) * 2, 0)
  return '10X98765432'[sum % 11] === number[17]
}

function findEighteenthBirthday(number: string): string {
  const [year, month, day] = [number.slice(6, 10), number.slice(10, 12), number.slice(12, 14)].map(Number)
  return new Date(toBeijingInstant(year + 18, month, day, 0, 0)).toISOString()
}

export const routes = new Hono()

routes.post('/identity/verify', async (c) => {
  const [user, { name, idCard }] = [needUser(c), await readBody(c)]
  if (user.identityVerified) return c.json(success({ passed: true, description: '' }))

  const key = `${user.id} ${toBeijingDate()}`
  const left = checksPerDay - (checks.records.get(key) ?? 0) - 1
  if (left < 0) throw new Refusal('今日核验次数已用完，请明天再试', 429, 429)
  checks.records.set(key, checksPerDay - left)

  const passed = readText(name).length >= 2 && hasRightCheckCharacter(readText(idCard))
  user.identityVerified = passed
  if (passed) user.comesOfAgeAt = findEighteenthBirthday(readText(idCard))
  const advice = left ? `今日还可核验 ${left} 次` : '今日核验次数已用完'
  return c.json(success({ passed, description: passed ? '' : `姓名与身份证号不匹配，${advice}` }))
})
