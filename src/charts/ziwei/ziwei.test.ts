import { castZiwei } from '@server/charts/engines/ziwei/castZiwei'
import { expect, test } from 'vitest'
import { describeRelations, findRelations } from './relations'
import { useZiweiForm } from './useZiweiForm'
import { readZiweiInput } from './ziweiInput'

const birth = { y: 1990, m: 1, d: 1, hour: 12 }
const placeIn = (city: string) => ({ province: '某省', city, district: '', timezone: '北京时间' })

test('with a place the exact time counts, and it and the double hour follow each other', () => {
  const form = useZiweiForm()
  form.name = '  '
  form.pickPlace(placeIn('北京市'))
  expect(form.toInput()).toEqual({
    name: '未知',
    gender: '女',
    ...birth,
    hour: 11,
    minute: 30,
    city: '北京',
    lng: 116.4,
    useTrueSolar: true,
  })

  for (const [chip, cast] of [
    [18, { hour: 17, minute: 30 }],
    [0, { hour: 0, minute: 30 }],
  ] as const) {
    form.hour = chip
    expect(form.toInput()).toMatchObject(cast)
  }
  for (const [time, hour] of Object.entries({ '00:40': 0, '13:00': 14, '22:59': 22, '23:10': 23 })) {
    form.time = time
    expect(form.hour).toBe(hour)
  }
  form.pickPlace(placeIn('拉萨市'))
  expect(form.toInput()).toMatchObject({ hour: 23, minute: 10, lng: 91.11 })
  form.pickPlace(placeIn('东莞市'))
  expect(form.toInput()).toEqual({ name: '未知', gender: '女', ...birth, hour: 23 })
})

test('a record fills the form so that it casts the same chart again', () => {
  const form = useZiweiForm()
  const bySun = {
    name: '林砚',
    gender: '男',
    ...birth,
    hour: 7,
    minute: 5,
    city: '西安',
    lng: 108.94,
    useTrueSolar: true,
  } as const
  for (const record of [bySun, { name: '未知', gender: '女', ...birth, hour: 0 } as const]) {
    form.refill(record)
    expect(form.toInput()).toEqual(record)
  }
  expect(form.name).toBe('')
})

test('an address needs a date and an hour, of which 0 is one', () => {
  expect(readZiweiInput({ ...birth, hour: 0, gender: 'female', useTrueSolar: '1', lng: '116' })).toEqual({
    ...{ name: '未知', gender: '男', ...birth },
    ...{ hour: 0, minute: 0, useTrueSolar: false },
  })
  for (const fault of [{ hour: undefined }, { hour: null }, { m: 0 }, { y: '去年' }])
    expect(() => readZiweiInput({ ...birth, ...fault })).toThrow('排盘参数不完整')
})

test('a palace is tied to its group, or to where its stem sends the transformations', () => {
  const { chart } = castZiwei(birth)
  const { name, ganzhi } = chart.palaces[10]
  expect(findRelations(chart, 10, 'sanhe').map(({ to }) => to)).toEqual([2, 4, 6])

  chart.palaces[10].feihua = [
    { hua: '禄', star: '天同', target: 10 },
    { hua: '忌', star: '廉贞', target: 4 },
  ]
  expect(findRelations(chart, 10, 'feihua')).toEqual([{ to: 4, hua: '忌' }])
  expect(describeRelations(chart, 10, 'feihua')).toBe(
    `${name} ${ganzhi[0]}干飞化：天同自化禄 · 廉贞忌→${chart.palaces[4].name}`,
  )
  chart.palaces[10].feihua = undefined
  expect(describeRelations(chart, 10, 'feihua')).toMatch(/四化星不在盘中$/)
})
