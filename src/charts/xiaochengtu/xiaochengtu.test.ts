import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import { visit } from '@/testing/visit'
import { createMethodForm, readMethodFields } from './methodFields'
import { buildXiaochengtuPath, xiaochengtuHistory } from './xiaochengtuCast'

const form = { ...createMethodForm(), upper: '上离', lower: '下坤', moving: '4爻动', hexagram: '水雷屯' }

test.each([
  ['manual', ['1', '2', '3'], { u: 3, l: 8, dong: 4 }],
  ['guaming', ['1', '2', '3'], { u: 6, l: 4, dong: 4 }],
  ['time', ['1', '2', '3'], {}],
  ['number1', ['12', '0034', ''], { n1: 12, n2: 34 }],
  ['number1', ['12', '0000', '5'], undefined],
  ['number2', ['12', '34', '5'], { n1: 12, n2: 34, n3: 5 }],
  ['number2', ['12', '34', ''], undefined],
] as const)('%s with %j adds %j', (method, numbers, fields) => {
  expect(readMethodFields(method, { ...form, numbers: [...numbers] })).toEqual(fields)
})

test('each cast is kept once and in its place, also over a list that cannot be read', async () => {
  storage.set('vexo:xiaochengtu-history', '[{"id":')
  const cast = {
    year: 2026,
    month: 7,
    day: 10,
    hour: 9,
    minute: 5,
    m: 'manual',
    zg: 'sizheng',
    u: 1,
    l: 1,
    dong: 1,
  }
  const [first, second] = [
    { ...cast, topic: '', ts: 1 },
    { ...cast, topic: '问行期', ts: 2 },
  ]
  for (const params of [first, second, first]) {
    await visit(buildXiaochengtuPath(params))
    await screen.findByText('1爻动（红色标注）')
  }
  expect(xiaochengtuHistory.load()).toMatchObject([
    { id: 2, matter: '问行期' },
    {
      id: 1,
      matter: '未命名事项',
      dateText: '2026年07月10日 09:05',
      guaText: '乾为天 之 天风姤',
      params: first,
    },
  ])
})
