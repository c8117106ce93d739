import { screen, waitFor, within } from '@testing-library/dom'
import { expect, test } from 'vitest'
import {
  loadQimingRecords,
  loadXingmingRecords,
  readNamingFavorites,
  togglePinQimingRecords,
} from '@/charts/naming/namingRecords'
import { buildNameAnalysisPath, buildNamingPath } from '@/charts/naming/namingRequests'
import { currentPagePath } from '@/core/navigation/navigation'
import { parseAddress } from '@/platform/pageStack/address'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { visit } from '@/testing/visit'

const request = {
  surname: '欧阳',
  gender: '女',
  nameType: 'double',
  style: 'classic',
  birth: '2026-1-1 8:05',
  seed: 'a',
}
const readNames = async () =>
  (await screen.findAllByRole('article')).map((card) => card.getAttribute('aria-label'))

test.each([
  ['qiming/result', '参数解析失败，请返回重新填写。'],
  ['qiming/result?payload={"surname":"李","birth":"2026/01/01 12:00"}', '参数无效，请返回重新填写。'],
  ['qiming/detail?name=李', '参数无效，请从推荐列表进入详批。'],
  ['qiming/detail?name=Li', '解析失败，请返回重试。'],
  ['xingming/result?payload={"name"', '参数解析失败，请返回重新填写。'],
  ['xingming/result?payload={"name":" 李 "}', '参数无效，请返回重新填写。'],
  ['xingming/result?payload={"name":"Li"}', '参数无效，请返回重新填写。'],
])('%s says why it shows nothing, and keeps no record', async (address, text) => {
  await visit(`/pkg-paipan2/${address}`)
  await screen.findByText(text)
  expect(screen.queryByRole('button', { name: '重新推演' })).toBeNull()
  expect([...loadQimingRecords(), ...loadXingmingRecords()]).toEqual([])
})

test('a surname that the dictionary lacks leads back to what was entered', async () => {
  await visit('/paipan/qiming')
  await fill('姓氏*', 'Li')
  await fill('辈字或喜欢的字', '文')
  await press('单字名', 'tab')
  await press('开始起名')
  await screen.findByText('参数无效，请返回重新填写。')
  expect(JSON.parse(parseAddress(currentPagePath()).query.payload!)).toEqual({
    ...{ surname: 'Li', gender: '男', nameType: 'single', style: 'classic' },
    ...{ birth: '2026-01-01 12:00', city: '', district: '', seed: expect.any(String) },
  })
  await press('返回重填')
  await waitFor(() => expect(currentPagePath()).toBe('/pkg-paipan2/qiming/index'))
  expect(screen.getByDisplayValue('Li')).toBeTruthy()
})

test('a request outlasts a failure, and from the history gives the same names and keeps its pin', async () => {
  cutRoad('POST /paipan/engine/qiming', 'there')
  await visit(buildNamingPath(request))
  await screen.findByText('推演服务暂时不可用，请稍后重试')
  togglePinQimingRecords([loadQimingRecords()[0].id])
  await press('重新推演')
  const names = await readNames()

  await visit('/paipan/qiming/history')
  await press(/欧阳姓 · 双字名/)
  expect(await readNames()).toEqual(names)
  expect(loadQimingRecords()).toMatchObject([{ ...request, pinned: true }])
})

test('the filter looks only at the given name', async () => {
  await visit(buildNamingPath(request))
  await readNames()
  for (const chip of within(screen.getByRole('group', { name: '按喜用筛选' })).getAllByRole('button')) {
    chip.click()
    await waitFor(() => expect(chip.getAttribute('aria-pressed')).toBe('true'))
    for (const card of screen.queryAllByRole('article')) {
      const elements = [...card.querySelectorAll('small')].map(({ textContent }) => textContent)
      expect(elements.slice(2)).toContain(chip.textContent?.trim())
    }
  }
})

test('a name that is chosen twice stays kept', async () => {
  await visit('/paipan/qiming/detail?name=林清婉&gender=女')
  await press('选定此名')
  await press('选定此名')
  expect(readNamingFavorites()).toMatchObject([{ name: '林清婉', gender: '女' }])
  await press('已收藏')
  expect(readNamingFavorites()).toEqual([])
})

test.each([
  ['1990-01-20 08:05', ['性别：男', '生肖：蛇', '星座：水瓶座', '生辰：1990年1月20日 8时5分（腊月廿四）']],
  ['', ['性别：男']],
])('an analysis for the birth "%s" tells what it knows, and is kept', async (birth, facts) => {
  await visit(buildNameAnalysisPath({ name: '顾思远', gender: '男', birth }))
  const overview = within(await screen.findByRole('region', { name: '顾思远' }))
  expect(overview.getAllByRole('listitem').map(({ textContent }) => textContent)).toEqual(facts)
  expect(loadXingmingRecords()).toMatchObject([{ name: '顾思远', birth, score: expect.any(Number) }])
})
