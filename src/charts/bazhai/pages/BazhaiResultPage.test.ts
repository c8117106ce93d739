import { fireEvent, screen, waitFor } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { buildBazhaiPath, readBazhaiParams } from '@/charts/bazhai/bazhaiAddress'
import { type BazhaiParams, loadBazhaiRecords } from '@/charts/bazhai/bazhaiHistory'
import type { SavedMansions } from '@/charts/bazhai/bazhaiReport'
import { chartReportApi } from '@/charts/reports/chartReportApi'
import { currentPagePath } from '@/core/navigation/navigation'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const params: BazhaiParams = {
  customer: '100%',
  sitting: 0,
  gender: 'female',
  birthYear: 1990,
  birthMonth: 6,
  birthDay: 1,
}

test.each([
  [undefined, '缺少排盘参数'],
  ['{"sitting"', '排盘参数无效，请重新排盘'],
  ['{"sitting":null}', '坐向参数无效'],
  ['{"sitting":24}', '坐向参数无效'],
  ['{"sitting":2.5}', '坐向参数无效'],
  ['{"sitting":0,"birthYear":999}', '出生年份无效'],
  ['{"sitting":0,"birthYear":1990,"birthMonth":6}', '出生日期不完整'],
  ['{"sitting":0,"birthYear":2023,"birthMonth":2,"birthDay":29}', '出生日期无效'],
  ['{"sitting":0,"birthMonth":2,"birthDay":2}', '出生日期无效'],
])('the payload %s is refused', (payload, text) => {
  expect(() => readBazhaiParams({ payload })).toThrow(text)
})

test('a house without a person has a board, but neither a personal one nor a report', async () => {
  await visit('/paipan/bazhai/result?payload={"sitting":0}')
  await screen.findByText('首选东南（生气）、南（延年）、东（天医），安床利健康感情。')
  expect(screen.getByRole<HTMLButtonElement>('tab', { name: '命卦盘' }).disabled).toBe(true)
  await press(/生成云竹宅书/)
  await screen.findByText('请返回选择完整出生日期，再生成个人宅书')
})

test('the personal board changes the advice but not the summary; a new name takes the place of the old', async () => {
  const copy = vi.spyOn(navigator.clipboard, 'writeText')
  await visit(buildBazhaiPath(params))
  await press('命卦盘', 'tab')
  await screen.findByText('首选西南（生气）、西（延年）、西北（天医），安床利健康感情。')

  await press(/客户名称/)
  await fill('客户名称', ' 林宅 ')
  fireEvent.blur(screen.getByRole('textbox'))
  await waitFor(() => expect(currentPagePath()).toBe(buildBazhaiPath({ ...params, customer: '林宅' })))
  expect(loadBazhaiRecords()).toMatchObject([
    { params: { customer: '林宅' }, summary: '坎宅 壬山丙向 · 艮命' },
  ])

  await press('分享')
  await screen.findByText('盘面摘要已复制')
  expect(copy.mock.calls[0][0].split('\n').slice(0, 3)).toEqual([
    '【八宅排盘】林宅 · 坎宅 壬山丙向（东四宅）',
    '命卦：艮命（西四命） · 宅命不配',
    '八方游年：东南生气 · 南延年 · 西南绝命 · 东天医 · 西祸害 · 东北五鬼 · 北伏位 · 西北六煞',
  ])
})

test.each<[string, (saved: Required<SavedMansions>) => unknown]>([
  ['another life trigram', ({ mingGua }) => (mingGua.guaName = '坎')],
  ['a direction twice', ({ baFang }) => (baFang[7] = baFang[0])],
  ['a ninth direction', ({ mingBaFang }) => mingBaFang.push(mingBaFang[0])],
])('a server that answers with %s opens no report', async (_, spoil) => {
  const save = chartReportApi.saveBazhaiRecord
  vi.spyOn(chartReportApi, 'saveBazhaiRecord').mockImplementation(async (request) => {
    const saved = await save<Required<SavedMansions>>(request)
    spoil(saved.result!)
    return saved
  })
  signIn()
  await visit(buildBazhaiPath(params))
  await press(/生成云竹宅书/)
  await screen.findByText('宅盘与报告数据不一致，暂不能生成宅书')
  expect(currentPagePath()).toContain('bazhai/result')
})
