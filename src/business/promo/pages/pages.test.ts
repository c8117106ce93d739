import { refuseNext } from '@server/app'
import { stationMasterId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { fellows } from '@server/base/fellows'
import { findStation } from '@server/business/partners/stations'
import { screen, within } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { microPageApi } from '@/business/promo/microPageApi'
import { readStorage } from '@/platform/storage'
import { cutRoad } from '@/testing/cutRoad'
import { answer, fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

async function open(page: string, userId = stationMasterId) {
  signIn(userId)
  await visit(`/pkg-operator/${page}/index`)
}

const listFloors = () => screen.queryAllByRole('article').map((floor) => floor.getAttribute('aria-label'))
const pressOnFloor = async (floor: string, name: string) =>
  within(await screen.findByRole('article', { name: floor }))
    .getByRole('button', { name })
    .click()

test.each(['station-poster', 'station-materials', 'station-config', 'micro-page-editor'])(
  'who has no station is told so by %s',
  async (page) => {
    signIn()
    await visit(`/pkg-operator/${page}/index`)
    await screen.findByText('你还没有开通分站')
  },
)

test('the settings refuse a wrong colour, keep what was typed until it is saved, and send the name trimmed', async () => {
  await open('station-config')
  await fill('分站名称', ' 孤山书屋 ')
  await press('自定义')
  await fill('主色调', '#12')
  await press('保存配置')
  await screen.findByText('主题色格式不正确')
  expect(readStorage('draft:station-config')).toHaveProperty('changes', {
    name: ' 孤山书屋 ',
    themeColor: '#12',
  })
  await fill('主色调', '#2e8b57')
  await press('使用预设')
  await screen.findByRole('radio', { name: '玉石青', checked: true })
  await press('保存配置')
  await expect.poll(() => readStorage('draft:station-config')).toBeNull()
  expect(findStation('9001')).toMatchObject({ name: '孤山书屋', themeColor: '#2e8b57' })
})

test('a new floor stays last after others were deleted, and is added once although its answer was lost', async () => {
  signIn(stationMasterId)
  for (const id of ['floor-0', 'floor-1']) await microPageApi.deleteComponent('xiling-home', id)
  await visit('/pkg-operator/micro-page-editor/index')
  await press('添加楼层')
  cutRoad('POST /station/micro-page/xiling-home/components', 'back')
  await press(/^公告/)
  await screen.findByText(/网络/)
  await expect.poll(listFloors).toEqual(['精选推荐', '公告'])
  within(screen.getByRole('dialog')).getByRole('button', { name: /^公告/ }).click()
  await fill('公告内容', '周六共读')
  await press('保存')
  await screen.findByText('已保存')
  expect((await microPageApi.getDetail('xiling-home')).components).toMatchObject([
    { id: 'floor-2' },
    { config: { content: '周六共读' } },
  ])
})

test("a move that fails brings back the server's order, and a deleted floor goes", async () => {
  await open('micro-page-editor')
  await screen.findByText('草稿')
  refuseNext('PUT /station/micro-page/xiling-home/components/sort', new Refusal('稍后再试'))
  await pressOnFloor('本月共读', '下移')
  await screen.findByText('排序失败')
  await expect.poll(listFloors).toEqual(['本月共读', '站长名片', '精选推荐'])
  await pressOnFloor('站长名片', '删除')
  await answer('确认')
  await expect.poll(listFloors).toEqual(['本月共读', '精选推荐'])
})

test("a station's first micro-page is made on opening, and is not published empty", async () => {
  await open('micro-page-editor', fellows[0].id)
  await press('发布')
  await screen.findByText('请先添加至少一个楼层')
  expect(await microPageApi.getMy()).toMatchObject([{ name: '分站首页', status: 'DRAFT' }])
})

test('the assistant is asked again after a failure, and its conversation is cleared', async () => {
  await open('station-assistant')
  refuseNext('POST /station/assistant/chat', new Refusal('助理正忙'))
  await press('解读本月收益变化')
  await screen.findByText('助理正忙')
  await press('重新发送这条问题')
  await screen.findByRole('heading', { name: '本月收益' })
  expect(readStorage('station_assistant_conversation_id')).toBeTruthy()
  await press('清空对话')
  await press('确定清空')
  await screen.findByText('可以从这些问题开始：')
  expect(readStorage('station_assistant_conversation_id')).toBeNull()
})

test("two quick taps copy a text with the station's link, and count it once", async () => {
  await open('station-materials')
  await press('推广文案', 'tab')
  const [copy] = await screen.findAllByRole('button', { name: '一键复制' })
  const writeText = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue()
  copy.click()
  copy.click()
  await screen.findByText('被使用 10 次')
  expect(writeText).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('?ref=XILING'))
})
