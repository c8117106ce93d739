import { toBeijingDate } from '@server/base/beijingTime'
import { practitionerId } from '@server/base/people'
import { needOwnReport } from '@server/workspace/reports/reports'
import { screen } from '@testing-library/dom'
import { afterEach, expect, test, vi } from 'vitest'
import { cutRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { visit } from '@/testing/visit'

vi.mock('@/ui/QrCode.vue', () => ({ default: () => null })) // there is no canvas here

const page = '/pkg-workspace/shared/index'
const token = 'sample-link-for-wen-zhixia'
const kept = () => needOwnReport('wr-3', practitionerId)
const input = () => screen.getByLabelText<HTMLInputElement>('你的问题')

async function ask(question: string) {
  await fill('你的问题', question)
  await press('发送')
}

afterEach(() => vi.useRealTimers())

test.each([
  ['', '报告不存在或已被撤回'],
  ['?token=revoked', '报告不存在或已被撤回'],
  [`?token=${token}&sandbox=1`, '报告不存在或已被撤回'],
  ['?token=short&sandbox=1', '报告暂时无法加载'],
])('the link "%s" says %s', async (query, text) => {
  await visit(page + query)
  await screen.findByText(text)
})

test('a question that gets no answer comes back into the field, up to the last of the day', async () => {
  vi.setSystemTime(new Date(2026, 5, 1, 12))
  await visit(`${page}?token=${token}`)
  cutRoad(`POST /practitioner/reports/shared/${token}/ask`, 'there')
  await ask('用神')
  await screen.findByText('暂时没能回答，请稍后重试')
  expect([input().value, screen.getByRole('log').textContent]).toEqual(['用神', ''])

  kept().inner.questions = { day: toBeijingDate(), count: 8 }
  await ask('用神')
  await screen.findByText(/次日重新打开报告可继续提问/)
  expect(input()).toMatchObject({ value: '用神', disabled: true })
})

test("markup in a client's name is text, and a question finds the report withdrawn", async () => {
  kept().clientName = '<img src=x>'
  await visit(`${page}?token=${token}`)
  await screen.findByText('受测人：<img src=x>')
  kept().shareToken = undefined
  await ask('用神')
  await screen.findByText('报告不存在或已被撤回')
})
