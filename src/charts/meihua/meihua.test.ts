import { fireEvent, screen } from '@testing-library/dom'
import { expect, onTestFinished, test, vi } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { parseAddress } from '@/platform/pageStack/address'
import { storage } from '@/platform/storage'
import { fill, press } from '@/testing/fill'
import { visit } from '@/testing/visit'
import { buildMeihuaPath, meihuaInputPath } from './meihuaCast'
import { loadMeihuaRecords } from './meihuaHistory'

const readCast = () => JSON.parse(parseAddress(currentPagePath()).query.payload ?? '{}')

async function openMethod(label: string) {
  await visit(meihuaInputPath)
  await press(/^起卦方式/)
  await press(label, 'radio')
}

test('lines set by hand go to the engine from the top, with one moving line at most', async () => {
  await openMethod('手动指定')
  ;(await screen.findAllByRole('tab', { name: '少阴' }))[5].click()
  await press('上爻动', 'checkbox')
  await press('初爻动', 'checkbox')
  await press('开始排盘')
  await screen.findByText('动爻在初爻')
  expect(readCast()).toMatchObject({ mode: 'manual', yaos: '111110', moving: '5' })
  screen.getByText('本卦 · 天风姤')
})

test('two automatic casts from the same form are drawn apart, and each is kept as it fell', async () => {
  const random = vi.spyOn(crypto, 'getRandomValues')
  onTestFinished(() => random.mockRestore())
  await openMethod('自动起卦')
  for (const [draw, guaText] of [
    [0, '乾为天 之 天风姤'],
    [1, '坤为地 之 地水师'],
  ] as const) {
    random.mockImplementation((values) => (values as Uint8Array).fill(draw) as typeof values)
    await press('开始排盘')
    await screen.findByText('【自动起卦】')
    await press('保存')
    const [{ params }] = loadMeihuaRecords().filter((record) => record.guaText === guaText)
    expect(params).toMatchObject({ yaos: readCast().yaos, moving: readCast().moving })
    await press('返回')
    await expect.poll(() => screen.queryByText('【自动起卦】')).toBeNull()
  }
})

test.each([
  ['数字起卦1', 'ab', '请输入起卦数字', '12，34 5', '火雷噬嗑'],
  ['数字起卦2', '12a', '请输入一个三位的数字', '123', '天泽履'],
])('%s refuses %s', async (method, wrong, request, numbers, hexagram) => {
  await openMethod(method)
  await fill('输入数字', wrong)
  await press('开始排盘')
  await screen.findByText(request)
  await fill('输入数字', ` ${numbers} `)
  await press('开始排盘')
  await screen.findByText(`本卦 · ${hexagram}`)
  expect(readCast()).toMatchObject({ numbers, plusHour: '0' })
})

test('a reading is called saved only when it has been kept', async () => {
  const cast = { matter: '', year: 2025, month: 7, day: 29, hour: 9, minute: 5, mode: 'time' }
  await visit(buildMeihuaPath(cast))
  await screen.findByText('2025年07月29日 09:05（闰六月初五）')
  const write = vi.spyOn(storage, 'set').mockImplementation(() => {
    throw new Error('full')
  })
  await press('保存')
  write.mockRestore()
  await screen.findByText('保存失败')

  await press('保存')
  await press('已保存')
  expect(loadMeihuaRecords()).toMatchObject([
    {
      matter: '未命名事项',
      dateText: '2025年07月29日 09:05',
      guaText: '天山遁 之 火山旅',
      params: { ...cast, numbers: '', plusHour: '0', yaos: '', moving: '' },
    },
  ])
})

test('an edited matter is saved too, with the notes on it', async () => {
  await visit(buildMeihuaPath({ matter: '出行', year: 2025, month: 7, day: 29, hour: 9, mode: 'time' }))
  await press('保存')
  await screen.findByText('已保存')
  await press('修改事项')
  fireEvent.input(await screen.findByPlaceholderText('请输入事项'), { target: { value: '求职' } })
  await press('确定')
  await press('保存')
  await expect.poll(() => loadMeihuaRecords().map(({ matter }) => matter)).toEqual(['求职', '出行'])
  await press('笔记')
  await press('断事结论')
  await fill('断事结论', '宜缓')

  await visit(buildMeihuaPath(loadMeihuaRecords()[0].params))
  await press('笔记')
  await press('断事结论')
  expect(await screen.findByRole('textbox', { name: '断事结论' })).toHaveProperty('value', '宜缓')
})

test.each(['', '?payload={', '?payload={"mode":"time"}'])(
  'the address %j leads back to the form',
  async (query) => {
    await visit(`/pkg-paipan/meihua/result${query}`)
    await screen.findByText('排盘参数缺失或已失效')
    await press('重新起卦')
    await screen.findByRole('button', { name: '开始排盘' })
  },
)
