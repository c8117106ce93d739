import { formatDate } from '@/core/format'

export interface Birth {
  calendar: 'solar' | 'lunar'
  date: string
  time: string
  timeUnknown: boolean
  gender: '男' | '女'
  city: string
}

export const readsBirths = (agent: { name: string; description: string; type: string }): boolean =>
  /八字|命理|子平/.test(agent.name + agent.description + agent.type)

/** What is still missing. */
export function checkBirth({ date, time, timeUnknown, city }: Birth): string | undefined {
  if (!date || date > formatDate(Date.now())) return '请选择出生日期'
  if (!time && !timeUnknown) return '请选择出生时间'
  return city.trim() ? undefined : '请填写出生城市'
}

export const describeBirth = ({ calendar, date, time, timeUnknown, gender, city }: Birth) => ({
  历法: calendar === 'solar' ? '公历' : '农历',
  日期: date,
  时间: timeUnknown ? '时辰不详' : time,
  性别: gender,
  出生地: city.trim(),
})

export function writeBirthQuestion(birth: Birth): string {
  const { 历法, 日期, 时间, 性别, 出生地 } = describeBirth(birth)
  return [
    '请按以下资料排八字，并先给结论提要，再用平台图文模板分项解读：',
    `历法：${历法}`,
    `出生日期：${日期}`,
    `出生时间：${时间}`,
    `性别：${性别}`,
    `出生城市：${出生地}`,
  ].join('\n')
}
