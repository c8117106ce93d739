import { screen } from '@testing-library/dom'
import { expect, onTestFinished, test, vi } from 'vitest'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { visit } from '@/testing/visit'
import { buildLiuyaoPath, readLiuyaoParams } from './liuyaoCast'
import { loadLiuyaoRecords, togglePinLiuyaoRecords } from './liuyaoRecords'

const cast = { methodKey: 'coin', year: 2026, month: 12, day: 26, hour: 10, minute: 6, coins: '7,7,7,7,7,7' }

test.each([
  [undefined, '缺少起卦参数'],
  ['{', '起卦参数无效'],
  [JSON.stringify({ ...cast, year: 1899 }), '年份超出范围（1900-2100）'],
  [JSON.stringify({ ...cast, year: 1899, day: '初三' }), 'day 无效'],
  [JSON.stringify({ ...cast, hour: 24 }), '小时无效'],
  [JSON.stringify({ ...cast, methodKey: 'yarrow' }), '起卦方式无效'],
])('%s is no cast: %s', (payload, text) => {
  expect(() => readLiuyaoParams(payload ? { payload } : {})).toThrow(text)
})

async function chooseMethod(label: string) {
  await press(/^起卦方式/)
  await press(label, 'radio')
}

test('lines that are set by hand are the lines of the chart', async () => {
  await visit('/paipan/liuyao')
  await chooseMethod('手动指定')
  ;(await screen.findAllByRole('tab', { name: '少阴' }))[5].click()
  await press('初爻动', 'checkbox')
  await press('五爻动', 'checkbox')
  await press('开始排盘')
  await screen.findByText('天风姤 之 火天大有')
  expect(loadLiuyaoRecords()).toMatchObject([
    { summary: '姤 → 大有 · 2爻动', params: { coins: '6,7,7,7,9,7' } },
  ])
})

test('the first toss is the bottom line, five are too few, and choosing the method again begins anew', async () => {
  await visit('/paipan/liuyao')
  const random = vi.spyOn(Math, 'random')
  onTestFinished(() => random.mockRestore())
  async function toss(draw: number, times = 1) {
    random.mockReturnValue(draw)
    for (let count = 0; count < times; count++) {
      await press('摇动铜钱')
      await press('停下铜钱')
    }
  }
  await chooseMethod('在线摇卦')
  await toss(0.9)
  await chooseMethod('在线摇卦')
  await toss(0.1)
  await toss(0.9, 4)
  await press('开始排盘')
  await toss(0.9)
  await press('摇动铜钱')
  await screen.findByText('六爻已成，请点击下方开始排盘。')
  random.mockRestore()
  await press('开始排盘')
  await screen.findByText('地雷复 之 天风姤')
  expect(loadLiuyaoRecords().map(({ params }) => params.coins)).toEqual(['9,6,6,6,6,6'])
})

test('numbers that the engine refuses are mended in the form as it was left', async () => {
  await visit('/paipan/liuyao')
  await fill('事项内容', '问迁居')
  await chooseMethod('数字起卦2')
  await fill('输入数字', '12')
  await press('开始排盘')
  await press('返回起卦')
  await expect.poll(() => screen.queryByText('起卦参数无效')).toBeNull()
  await fill('输入数字', '123')
  await press('开始排盘')
  await screen.findByText('天泽履 之 乾为天')
  expect(loadLiuyaoRecords()).toMatchObject([{ params: { matter: '问迁居' } }])
})

test('a cast that is opened again stays one record and keeps its pin; a failed one leaves none', async () => {
  await visit(buildLiuyaoPath({ ...cast, coins: '7,7' }))
  await screen.findByText('起卦参数无效')
  cutRoad('POST /paipan/engine/liuyao', 'there')
  await visit(buildLiuyaoPath(cast))
  await screen.findByText('装卦服务暂时不可用，请稍后重试')
  expect(loadLiuyaoRecords()).toEqual([])
  await press('重新装卦')
  await screen.findByText('未填写事项')
  togglePinLiuyaoRecords(loadLiuyaoRecords().map(({ id }) => id))

  await visit(buildLiuyaoPath({ ...cast, matter: '问迁居' }))
  await screen.findByText('问迁居')
  expect(loadLiuyaoRecords()).toMatchObject([
    { pinned: true, summary: '乾 → 乾 · 静卦', params: { matter: '问迁居' } },
  ])
})
