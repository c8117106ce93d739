import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { fireEvent, screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { loadYinpanHistory } from '@/charts/qimen/yinpanHistory'
import { chartReportApi } from '@/charts/reports/chartReportApi'
import { payloadPath } from '@/charts/workbench/moment/payloadPath'
import { storage } from '@/platform/storage'
import { holdRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import './YinpanResultPage.vue' // otherwise loaded with the first chart

const page = '/pkg-paipan/yinpan/result'
const question = { matter: '迁址', year: 2027, month: 2, day: 6, hour: 0, minute: 0, customJu: '阳遁9局' }
const addressOf = (fields = {}) => payloadPath(page, { ...question, ...fields })
const engine = 'POST /paipan/engine/yinpan'
const findJu = (label: string) => screen.findByText(new RegExp(`当前：${label}`))

test.each([
  [page, '缺少排盘参数'],
  [`${page}?payload=%7Byear`, '排盘参数无效'],
  [addressOf({ month: 0 }), '排盘参数不完整'],
  [addressOf({ minute: undefined }), '排盘参数不完整'],
  [addressOf({ day: 30 }), '排盘参数无效'],
])('%s has no chart, and leads to the form', async (address, text) => {
  await visit(address)
  await screen.findByText(text)
  await press('重新排盘')
  await screen.findByText('开始排盘')
  expect(loadYinpanHistory()).toEqual([])
})

test('保存 keeps the ju that is on the board, not one whose cast has failed, and says when there is no room', async () => {
  await visit(addressOf())
  await screen.findByText(/（正月初一）/)
  await press('下局')
  await findJu('阴遁1局')
  refuseNext(engine, new Refusal('繁忙', 500, 500))
  await press('下局')
  await screen.findByText('排盘服务暂时不可用，请稍后重试')
  await press('保存')
  await screen.findByText('已保存到排盘记录')
  expect(loadYinpanHistory().map(({ params, summary }) => [params.customJu, summary])).toEqual([
    ['阴遁1局', '时盘·阴遁1局'],
    ['阳遁9局', '时盘·阳遁9局'],
  ])

  vi.spyOn(storage, 'set').mockImplementation(() => {
    throw new Error('full')
  })
  await press('保存')
  await screen.findByText('保存失败')
})

test('no report is opened on another board than the one that is shown', async () => {
  signIn()
  const { saveYinpanRecord } = chartReportApi
  const save = vi.spyOn(chartReportApi, 'saveYinpanRecord')
  await visit(addressOf())
  const held = holdRoad('POST /paipan/yinpan/save')
  await press(/生成云竹局书/)
  const release = await held
  await press('上局')
  await findJu('阳遁8局')
  release()
  await screen.findByText('盘面已变化，请按当前盘面重新生成')

  save.mockImplementation((record) => saveYinpanRecord({ ...record, juLabel: '阴遁2局' }))
  await press(/生成云竹局书/)
  await screen.findByText('当前盘面与报告记录不一致，暂不能生成局书')
})

async function readNote() {
  await press('笔记')
  return (await screen.findByLabelText<HTMLInputElement>('健康状态:')).value
}

async function writeNote() {
  await press('笔记')
  await fill('健康状态:', '尚可')
  screen.getAllByRole('button', { name: '保存' }).at(-1)!.click()
  await screen.findByText('已保存')
  await press(/^关闭/)
}

async function editMatter() {
  await press('编辑事项')
  fireEvent.input(await screen.findByPlaceholderText('请输入事项内容'), { target: { value: '迁往城南' } })
  await press('确定')
  await screen.findByRole('heading', { name: '迁往城南' })
}

test('notes belong to their question, whichever ju it is reopened with', async () => {
  await visit(addressOf())
  await writeNote()

  await visit(addressOf({ matter: '求职' }))
  expect(await readNote()).toBe('')
  await visit(addressOf({ customJu: '阴遁1局' }))
  expect(await readNote()).toBe('尚可')
})

test.each([
  ['before', [writeNote, editMatter]],
  ['after', [editMatter, writeNote]],
])('notes written %s the matter is edited are there after a reload', async (_, steps) => {
  await visit(addressOf())
  for (const step of steps) await step()
  expect(loadYinpanHistory()[0].params.matter).toBe('迁往城南')

  await visit(addressOf({ matter: '迁往城南' }))
  expect(await readNote()).toBe('尚可')
})
