export const taiyiKinds = [
  { key: 'year', label: '年太乙', desc: '占国运年景' },
  { key: 'month', label: '月太乙', desc: '占月内大事' },
  { key: 'day', label: '日太乙', desc: '占一日吉凶' },
  { key: 'hour', label: '时太乙', desc: '占当下之事' },
] as const

export type TaiyiKind = (typeof taiyiKinds)[number]['key']

export const taiyiSchools = [
  { key: 'tongzong', label: '统宗', desc: '《太乙统宗》积年法' },
  { key: 'zhijin', label: '指津', desc: '《太乙指津》通行法' },
  { key: 'jinjing', label: '金镜', desc: '《太乙金镜》古法' },
] as const

export type TaiyiSchool = (typeof taiyiSchools)[number]['key']
