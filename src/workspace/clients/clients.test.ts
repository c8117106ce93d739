import { refuseNext } from '@server/app'
import { practitionerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { resetRecords } from '@server/base/records'
import { clients, serveLogs } from '@server/workspace/clients/clients'
import { screen, within } from '@testing-library/dom'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { readStorage, writeStorage } from '@/platform/storage'
import { cutRoad, holdRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import { readClientForm, toClientForm } from './clientForm'
import { readServeLogForm } from './pages/detail/serveLogForm'
import { linkToBazi } from './tab/linkToBazi'

beforeEach(() => signIn(practitionerId))

test.each([
  ['', undefined],
  [' 0 ', 0],
  ['88.5', 88.5],
])('the amount "%s" of a service is %s', (amount, read) => {
  expect(readServeLogForm({ type: 'consult', summary: '问事', amount }).amount).toBe(read)
})

test.each<[string, () => unknown]>([
  ['金额格式不正确', () => readServeLogForm({ type: 'consult', summary: '问事', amount: '-1' })],
  ['联系电话格式不正确', () => readClientForm({ ...toClientForm(), name: '方', phone: '12345' })],
  ['联系电话格式不正确', () => readClientForm({ ...toClientForm(), name: '方', phone: '+8613800000001' })],
  ['生辰格式', () => readClientForm({ ...toClientForm(), name: '方', birth: '1985/07/05' })],
])('a form is refused with %s', (message, read) => expect(read).toThrow(message))

test('tags are split at commas and blanks, and ten are kept', () => {
  const tags = '甲，乙、丙 丁,,5,6,7,8,9,10,11'
  expect(readClientForm({ ...toClientForm(), name: '方', tags }).tags.join()).toBe('甲,乙,丙,丁,5,6,7,8,9,10')
})

test("a client's record lies on the device only once something is typed", async () => {
  await visit('/pkg-workspace/index/index')
  await press('客户')
  await press(/苏晚晴.*服务 3 次/)
  await press('编辑')
  await screen.findByDisplayValue('苏晚晴')
  expect(readStorage('draft:client-quick')).toBeNull()
  await fill('私人备注', '只约下午')
  expect(readStorage('draft:client-quick')).toMatchObject({ form: { notes: '只约下午' } })
})

test('a draft from before the form had all its fields can still be saved', async () => {
  const { birthPlace, ...form } = { ...toClientForm(), name: '方先生', id: '' }
  writeStorage('draft:client-quick', { isOpen: true, requestId: 'before-update', form })
  await visit('/pkg-workspace/index/index')
  await press('客户')
  await press('保存')
  await expect.poll(() => clients.records.some(({ name }) => name === '方先生')).toBe(true)
})

test('both forms ask for a birth, and clear it', async () => {
  const client = clients.records.find(({ id }) => id === 'client-2')!
  await visit('/pkg-mine/crm/edit?id=client-2')
  await fill('时辰', '21:30')
  await press('保存')
  await expect.poll(() => client.birth).toMatch(/^\d{4}-\d{2}-\d{2} 21:30$/)
  await visit('/pkg-mine/crm/edit?id=client-2')
  await press('清除')
  await press('保存')
  await expect.poll(() => client.birth).toBe('')
})

test.each([
  ['1985-07-05 06:12', '?name=a&b&year=1985&month=7&day=5&hour=6&minute=12&gender=女&city=杭州'],
  ['1985-07-05', '?name=a&b&year=1985&month=7&day=5&hourAssumed=true&gender=女&city=杭州'],
  ['1985/07/05', ''],
])('the birth %s opens the bazi tool with "%s"', (birth, query) => {
  const link = linkToBazi({ name: 'a&b', birth, gender: 'female', birthPlace: '杭州' })
  expect(link).not.toContain('a&b')
  expect(decodeURIComponent(link)).toBe(`/pkg-paipan/bazi/index${query}`)
})

test('a tier narrows the list and leaves the counts; the list does without its reminders', async () => {
  refuseNext('GET /crm/reminders', new Refusal('繁忙'))
  await visit('/pkg-mine/crm/index?tier=DORMANT')
  await screen.findByText('唐念慈')
  expect([screen.queryByText('苏晚晴'), screen.queryByText('今日待跟进')]).toEqual([null, null])
  await press('全部 9', 'tab')
  await screen.findByText('苏晚晴')
  ;(await screen.findAllByRole('button', { name: '入库建档' }))[0].click()
  await screen.findByRole('tab', { name: '全部 10' })
})

test('a script that the clipboard refuses is still there to be copied, and a done reminder goes', async () => {
  vi.setSystemTime(new Date(2026, 6, 20, 12)) // far from the start of spring, whose reminders would come first
  onTestFinished(() => void vi.useRealTimers())
  resetRecords()
  signIn(practitionerId)
  vi.stubGlobal('ClipboardItem', undefined)
  const writeText = vi
    .spyOn(navigator.clipboard, 'writeText')
    .mockRejectedValueOnce(new Error('denied'))
    .mockResolvedValue()
  await visit('/pkg-mine/crm/index')
  const row = await screen.findByRole('article', { name: '江听雪的生日关怀' })
  within(row).getByText('AI话术').click()
  await screen.findByText('话术已生成，请点「复制话术」')
  await press('复制话术')
  await expect.poll(() => writeText.mock.calls[1]?.[0]).toContain('江听雪，')
  within(row).getByText('完成').click()
  await expect.poll(() => row.isConnected).toBe(false)
})

test('a new client whose answer is lost is on file once, and leaves no draft behind', async () => {
  await visit('/pkg-mine/crm/edit')
  await fill('客户称呼', '<b>方</b>')
  cutRoad('POST /crm/clients', 'back')
  await press('保存')
  await screen.findByText(/网络连接失败/)
  expect(readStorage('draft:client:')).toMatchObject({ name: '<b>方</b>' })
  await press('保存')
  await expect.poll(currentPagePath).toBe('/pkg-mine/crm/index')
  await screen.findByText('<b>方</b>')
  expect(clients.records.filter(({ name }) => name === '<b>方</b>')).toHaveLength(1)
  expect(readStorage('draft:client:')).toBeFalsy()
})

test('an edit leaves alone what another tab has saved meanwhile, and asks about what both have changed', async () => {
  await visit('/pkg-mine/crm/edit?id=client-2')
  await fill('备注', '只约上午')
  const client = clients.records.find(({ id }) => id === 'client-2')
  Object.assign(client ?? {}, { phone: '13900001111' })
  await press('保存')
  await expect.poll(() => client?.notes).toBe('只约上午')
  expect(client?.phone).toBe('13900001111')

  await visit('/pkg-mine/crm/edit?id=client-2')
  await fill('备注', '只约周末')
  Object.assign(client ?? {}, { notes: '不接电话，只回信' })
  await press('保存')
  await press('用新的')
  await expect.poll(currentPagePath).toContain('/pkg-mine/crm/detail')
  expect(client?.notes).toBe('不接电话，只回信')

  await visit('/pkg-workspace/index/index')
  await press('客户')
  await press(/苏晚晴.*服务 3 次/)
  await press('编辑')
  await fill('私人备注', '只约下午')
  Object.assign(client ?? {}, { phone: '13900002222' })
  await press('保存')
  await expect.poll(() => client?.notes).toBe('只约下午')
  expect(client?.phone).toBe('13900002222')
})

test('in the workspace, the late record of a closed sheet does not cover the next client', async () => {
  await visit('/pkg-workspace/index/index')
  await press('客户')
  const held = holdRoad('GET /crm/clients/client-2')
  await press(/苏晚晴.*服务 3 次/)
  const release = await held
  await press('关闭')
  await press(/陆听泉.*服务 2 次/)
  await screen.findByText('武夷山')
  release()
  await press('编辑')
  expect((await screen.findByLabelText<HTMLInputElement>('称呼')).value).toBe('陆听泉')
})

test('a client who asks to be removed goes with their services', async () => {
  await visit('/pkg-mine/crm/detail?id=client-2')
  await press('删除客户档案')
  await press('删除')
  await expect.poll(currentPagePath).toBe('/pkg-mine/crm/index')
  await screen.findByRole('tab', { name: '全部 8' })
  expect(serveLogs.records.filter(({ clientId }) => clientId === 'client-2')).toEqual([])
})
