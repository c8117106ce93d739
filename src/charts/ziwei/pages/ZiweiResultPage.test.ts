import { refuseNext } from '@server/app'
import { Refusal } from '@server/base/answers'
import { castZiwei } from '@server/charts/engines/ziwei/castZiwei'
import { savedTools } from '@server/charts/savedTools'
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { loadZiweiHistory } from '@/charts/ziwei/ziweiHistory'
import { buildZiweiPath } from '@/charts/ziwei/ziweiInput'
import { currentPagePath, navigate } from '@/core/navigation/navigation'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

vi.mock('@/core/navigation/navigation', { spy: true })

const birth = { name: '林砚', gender: '女', y: 1995, m: 5, d: 20, hour: 10 } as const

test.each([
  ['/pkg-paipan/ziwei/result', '缺少排盘参数'],
  ['/pkg-paipan/ziwei/result?payload=%7B%', '排盘参数无效'],
  [buildZiweiPath({ ...birth, m: 2, d: 30 }), '排盘参数无效'],
])('%s leads back to the form', async (address, text) => {
  await visit(address)
  await screen.findByText(text)
  await press('去重新起盘')
  await expect.poll(currentPagePath).toBe('/pkg-paipan/ziwei/index')
})

test('a failed cast is tried again, and only a chart enters the history', async () => {
  refuseNext('POST /paipan/engine/ziwei', new Refusal('服务繁忙'))
  await visit(buildZiweiPath(birth))
  await screen.findByText('排盘服务暂时不可用，请稍后重试')
  expect(loadZiweiHistory()).toEqual([])
  await press('重新排盘')
  await screen.findByText('1995年5月20日 巳时')
  expect(loadZiweiHistory()).toMatchObject([birth])
})

async function askForReport() {
  signIn()
  await visit(buildZiweiPath({ ...birth, minute: 5, city: '拉萨', lng: 91.11, useTrueSolar: true }))
  await press(/生成云竹命书/)
}

test('the report opens on a record that was cast by the same Sun as the board', async () => {
  await askForReport()
  await expect.poll(() => vi.mocked(navigate).mock.lastCall?.[0]).toMatch(/ai-report\?recordId=./)
})

test('no report opens on another chart than the one on the screen', async () => {
  vi.spyOn(savedTools.ziwei, 'cast').mockReturnValueOnce(castZiwei(birth).chart)
  await askForReport()
  await screen.findByText('紫微盘与报告数据不一致，暂不能生成命书')
})
