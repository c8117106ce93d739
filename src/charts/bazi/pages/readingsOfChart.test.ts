import { refuseNext } from '@server/app'
import { practitionerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { screen } from '@testing-library/dom'
import { beforeEach, expect, test, vi } from 'vitest'
import { baziApi } from '@/charts/bazi/baziApi'
import { baziHistoryStore, buildRecordPath } from '@/charts/bazi/baziHistory'
import { currentPagePath } from '@/core/navigation/navigation'
import { suspendSession } from '@/core/session/session'
import { loginRedirectKey } from '@/core/session/storageKeys'
import { confirm } from '@/platform/dialogs'
import { parseAddress } from '@/platform/pageStack/address'
import { readStorage } from '@/platform/storage'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'
import './BaziResultPage.vue' // otherwise loaded with the first chart

vi.mock('@/platform/dialogs', async (load) => ({ ...(await load<object>()), confirm: vi.fn() }))

const chart =
  '/pkg-paipan/bazi/result?name=林清和&gender=女&year=1990&month=1&day=1&hour=12&city=成都市&district=锦江区'
const idInAddress = () => parseAddress(currentPagePath()).query.id
const findReading = () => screen.findByText('已点评')

async function askMaster(): Promise<string | undefined> {
  await visit(chart)
  await press(/子平格局派/)
  await findReading()
  return idInAddress()
}

async function correct(label: string, text: string) {
  await press('修改出生信息')
  await fill(label, text)
  await press('确定')
}

beforeEach(() => {
  signIn()
  vi.mocked(confirm).mockReset().mockResolvedValue(true)
})

test.each([
  ['the page', () => {}],
  ['the readings', () => refuseNext('POST /paipan/bazi', new Refusal('服务繁忙'))],
])('a record made by %s is in the address, and is used for the same birth again', async (_, prepare) => {
  prepare()
  const id = await askMaster()
  expect(id).toBeTruthy()
  const create = vi.spyOn(baziApi, 'createRecord')
  for (const address of [currentPagePath(), chart, buildRecordPath(baziHistoryStore.load()[0])]) {
    await visit(address)
    await findReading()
    expect(idInAddress()).toBe(id)
  }
  expect(create).not.toHaveBeenCalled()
  expect(baziHistoryStore.load()).toHaveLength(1)
})

test.each([
  ['区县', '武侯区', { district: '武侯区' }],
  ['客户名称', '林清荷', { name: '林清荷' }],
])('correcting %s leaves the chart as it is, and so its readings', async (label, text, corrected) => {
  const serverId = await askMaster()
  await correct(label, text)
  await expect.poll(baziHistoryStore.load).toMatchObject([{ ...corrected, serverId }])
  await findReading()
  expect(parseAddress(currentPagePath()).query).toMatchObject({ ...corrected, id: serverId })
  expect(confirm).not.toHaveBeenCalled()
})

test('a correction that makes another chart is asked for, and the read one stays in the history', async () => {
  const id = await askMaster()
  vi.mocked(confirm).mockResolvedValueOnce(false)
  await correct('城市', '西安市')
  await expect.poll(() => confirm).toHaveBeenCalledOnce()
  expect(idInAddress()).toBe(id)

  await press('确定')
  await screen.findByText('还没请师父看过这张盘')
  expect(idInAddress()).not.toBe(id)
  const records = baziHistoryStore.load()
  expect(records.map(({ city }) => city)).toEqual(['西安市', '成都市'])
  await visit(buildRecordPath(records[1]))
  await findReading()
})

test.each([
  ['for the same birth', () => chart],
  ['when the address has come from the first one', currentPagePath],
])('another account gets a record of its own %s', async (_, address) => {
  const id = await askMaster()
  const opened = address()
  suspendSession()
  signIn(practitionerId)
  await visit(opened)
  await screen.findByText('云竹 AI 解读报告')
  await expect.poll(idInAddress).not.toBe(id)
  await expect.poll(() => baziHistoryStore.load()).toMatchObject([{ serverId: idInAddress() }])
  expect(idInAddress()).toBeTruthy()
})

test('a visitor signs in before a master is asked, and the record is theirs', async () => {
  suspendSession()
  await visit(chart)
  await press(/子平格局派/)
  await expect.poll(currentPagePath).toContain('/pkg-auth/login')
  signIn()
  await visit(readStorage(loginRedirectKey, ''))
  await expect.poll(baziApi.listRecords).toMatchObject([{ clientName: '林清和' }])
})
