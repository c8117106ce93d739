import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { buildYinpanMingliPath, yinpanMingliHistory } from '@/charts/yinpanMingli/yinpanMingliCast'
import { storage } from '@/platform/storage'
import { press } from '@/testing/fill'
import { visit } from '@/testing/visit'
import './YinpanMingliResultPage.vue' // otherwise loaded with the first chart

const birth = { name: '甲', year: 1990, month: 1, day: 1, hour: 0, minute: 0, customJu: '阳遁9局' }
const listKept = () => yinpanMingliHistory.load().map(({ params, summary }) => [params.customJu, summary])

test.each([
  ['/pkg-paipan/yinpan-mingli/result', '缺少排盘参数'],
  [buildYinpanMingliPath({ ...birth, minute: undefined }), '排盘参数不完整'],
  [buildYinpanMingliPath({ ...birth, month: 13 }), '排盘参数无效'],
])('%s has no chart, and leads to a form that wants a birth', async (address, text) => {
  await visit(address)
  await screen.findByText(text)
  await press('重新排盘')
  await screen.findByText('请输入出生时间')
  await press('开始排盘')
  await screen.findByText('请先选择出生时间')
  expect(listKept()).toEqual([])
})

test('保存 keeps the ju that is on the board, not one whose cast has failed, and says when there is no room', async () => {
  await visit(buildYinpanMingliPath(birth))
  await screen.findByText(/当前：阳遁9局/)
  await press('下局')
  await screen.findByText(/当前：阴遁1局/)
  expect(listKept()).toEqual([['阳遁9局', '阳遁9局']])
  refuseNext('POST /paipan/engine/yinpan-mingli', new Refusal('繁忙', 500, 500))
  await press('下局')
  await screen.findByText('排盘服务暂时不可用，请稍后重试')
  await press('保存')
  await screen.findByText('已保存到排盘记录')
  expect(listKept()).toEqual([
    ['阴遁1局', '阴遁1局'],
    ['阳遁9局', '阳遁9局'],
  ])

  vi.spyOn(storage, 'set').mockImplementation(() => {
    throw new Error('full')
  })
  await press('保存')
  await screen.findByText('保存失败')
})
