import { expect, test } from 'vitest'
import { storage } from '@/platform/storage'
import { loadYinpanHistory, saveYinpanHistory } from './yinpanHistory'
import type { YinpanParams } from './yinpanParams'

const cast = (matter: string): YinpanParams => ({
  ...{ matter, year: 2026, month: 5, day: 17, hour: 13, minute: 59, panType: 'hour' },
  ...{ customJu: '', trueSolar: false, lat: 38.93, lng: 115.42 },
})

test('the same chart is kept once, and the older list is moved in its order', () => {
  const [newest, older, oldest] = ['求财', '出行', '求财'].map(cast)
  const entries = [
    { params: newest, summary: '时盘·阳遁2局' },
    { summary: 'lost' },
    { params: older },
    { params: oldest },
  ]
  storage.set('vexo:yinpan-history', JSON.stringify(entries))
  expect(loadYinpanHistory().map(({ params, summary }) => params.matter + summary)).toEqual([
    '求财时盘·阳遁2局',
    '出行',
  ])
  expect(storage.get('vexo:yinpan-history')).toBeUndefined()

  saveYinpanHistory(older, '时盘·阳遁2局')
  expect(loadYinpanHistory()).toHaveLength(2)
})
