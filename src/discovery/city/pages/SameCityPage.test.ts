import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { readStorage, writeStorage } from '@/platform/storage'
import { press } from '@/testing/fill'
import { visit } from '@/testing/visit'

test('a city that has left the directory is not chosen; of another, each part fails alone', async () => {
  writeStorage('discovery:selected-city:v1', '楼兰')
  await visit('/pkg-discover/same-city/feed')
  await press('选择城市')
  refuseNext('GET /offline/same-city/resources', new Refusal('服务繁忙'))
  await press('苏州', 'radio')
  await screen.findByText('线下资源暂时无法加载')
  screen.getByText('平江琴社')
  screen.getByText('本地关联课程与好物')
  expect(screen.queryByText('运河茶寮')).toBeNull()

  await press('重新加载')
  await screen.findByText('沧浪亭下飞花令')
  expect(readStorage('discovery:selected-city:v1')).toBe('苏州')
})
