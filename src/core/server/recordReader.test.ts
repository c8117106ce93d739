import { expect, test } from 'vitest'
import { needRecord, recordReader } from './recordReader'

interface Order {
  id: string
  total: number
  isPaid: boolean
  paidAt: string | null
  buyer: { name: string }
  items: { title: string; count: number }[]
  note?: string
}

const blank: Order = {
  id: '',
  total: 0,
  isPaid: false,
  paidAt: null,
  buyer: { name: '匿名' },
  items: [{ title: '', count: 1 }],
}
const toOrder = recordReader(blank)
const empty = { ...blank, items: [] }

test.each<[string, unknown, Order]>([
  ['null', null, empty],
  ['a list', [], empty],
  ['null fields', { id: '7', total: null, buyer: null, items: null, note: null }, { ...empty, id: '7' }],
  [
    'other kinds',
    { id: 7, total: '9.5', isPaid: 'no', buyer: 'Li', items: {} },
    { ...empty, id: '7', total: 9.5 },
  ],
  [
    'gaps further in',
    { buyer: {}, items: [{ title: '论语' }, null, { count: 2 }], note: '包好' },
    {
      ...empty,
      items: [
        { title: '论语', count: 1 },
        { title: '', count: 2 },
      ],
      note: '包好',
    },
  ],
])('%s becomes a whole record', (_, sent, whole) => expect(toOrder(sent)).toEqual(whole))

test.each([
  [null, 404],
  [[], undefined],
  [{}, undefined],
])('%j is no answer to the question for one thing, with the status %s', (answer, status) => {
  expect(() => needRecord(answer)).toThrow(expect.objectContaining({ status }))
})
