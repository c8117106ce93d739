import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { fireEvent, screen, waitFor } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { qimenApi } from '@/charts/qimen/qimenApi'
import { qimenHistoryStore } from '@/charts/qimen/qimenHistory'
import { buildQimenPath } from '@/charts/qimen/qimenQuery'
import { loginRedirectKey } from '@/core/session/storageKeys'
import { readStorage } from '@/platform/storage'
import { holdRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import './QimenResultPage.vue' // otherwise loaded with the first chart

const address = '/paipan/qimen/result?matter=迁址&year=2026&month=12&day=20&hour=17&minute=6'
const analyze = 'POST /tools/qimen-yang/analyze'

async function editMatter(matter: string) {
  await press('修改事项')
  fireEvent.input(await screen.findByPlaceholderText('请输入事项'), { target: { value: matter } })
  await press('确定')
  await screen.findByRole('heading', { name: matter })
}

test('a refused moment leads back to the form, a failed cast to a retry', async () => {
  await visit('/paipan/qimen/result?month=13')
  await screen.findByText('起局参数无效，请检查后重试')
  await press('返回重排')
  await screen.findByText('开始排盘')

  refuseNext('POST /paipan/engine/qimen', new Refusal('繁忙', 500, 500))
  await visit(address)
  await screen.findByText('排盘服务暂时不可用，请稍后重试')
  expect(qimenHistoryStore.load()).toEqual([])
  await press('重试')
  await screen.findByText('点击宫位查看详细信息')
})

test('a visitor saves nothing, and comes back from signing in to the ju that was stepped to', async () => {
  const save = vi.spyOn(qimenApi, 'save')
  await visit(`${address}&startMethod=custom&customJu=阳遁9局`)
  await press('下一局')
  await screen.findByText('阴1局')
  expect(qimenHistoryStore.load()).toMatchObject([{ customJu: '阴遁1局', juLabel: '阴遁1局' }])

  await press('保存')
  await screen.findByText('请先登录后保存')
  await press(/生成云竹局书/)
  await screen.findByText('请先登录后生成局书')
  expect(save).not.toHaveBeenCalled()

  await press('AI智能解析')
  await press('去登录')
  await screen.findByRole('tab', { name: '密码登录' })
  expect(decodeURIComponent(readStorage(loginRedirectKey, ''))).toContain('customJu=阴遁1局')
})

test('an edited matter drops the late reading of the old one, and gets a record of its own', async () => {
  signIn()
  const save = vi.spyOn(qimenApi, 'save')
  await visit(address)
  await press('保存')
  await screen.findByText('已保存到排盘记录')

  const held = holdRoad(analyze)
  await press('AI智能解析')
  const release = await held
  await editMatter('求职')
  release()
  refuseNext('POST /paipan/qimen/save', new Refusal('存不下了'))
  await press('保存')
  await screen.findByText('存不下了')
  expect(screen.queryByText('AI盘面解读')).toBeNull()

  await press('AI智能解析')
  await screen.findByText(/所问「求职」/)
  await press('保存')
  await waitFor(() => expect(save.mock.settledResults.at(2)?.type).toBe('fulfilled'))
  expect(save.mock.calls.map(([{ matter }]) => matter)).toEqual(['迁址', '求职', '求职'])
  await waitFor(() => expect(qimenHistoryStore.load().map(({ matter }) => matter)).toEqual(['求职', '迁址']))
})

test('a failed reading is tried again, and then folds in and out without being asked for anew', async () => {
  signIn()
  refuseNext(analyze, new Refusal('先生正忙'))
  await visit(address)
  await press('AI智能解析')
  await screen.findByText('先生正忙')
  await press('重试')
  await screen.findByText('解析完成')

  refuseNext(analyze, new Refusal('不该再问'))
  await press('收起AI解析')
  await press('查看AI解析')
  await screen.findByText('解析完成')
})

test('a note comes back empty from the bin, and with its text when it was only hidden', async () => {
  await visit(address)
  await press('笔记')
  for (const label of ['用神分析', '格局分析']) {
    await press(label)
    await fill(label, `${label}的心得`)
  }
  await press('删除用神分析')
  await press('添加笔记项')
  for (const label of ['格局分析', '用神分析', '格局分析']) await press(label, 'checkbox')
  await press('完成')
  expect(await screen.findByRole('textbox', { name: '格局分析' })).toHaveProperty('value', '格局分析的心得')
  await press('用神分析')
  expect(await screen.findByRole('textbox', { name: '用神分析' })).toHaveProperty('value', '')
})

test('notes are there again when the chart is, also under an edited matter', async () => {
  await visit(address)
  await press('笔记')
  await press('断事结论')
  await fill('断事结论', '宜缓')
  await press('关闭笔记')
  await editMatter('求职')

  await visit(buildQimenPath(qimenHistoryStore.load()[0]))
  await screen.findByRole('heading', { name: '求职' })
  await press('笔记')
  await press('断事结论')
  expect(await screen.findByRole('textbox', { name: '断事结论' })).toHaveProperty('value', '宜缓')
})
