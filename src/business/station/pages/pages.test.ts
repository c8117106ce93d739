import { refuseNext } from '@server/app'
import { stationMasterId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { listCommissions } from '@server/business/partners/commissions'
import { findStation } from '@server/business/partners/stations'
import { screen } from '@testing-library/dom'
import { expect, test } from 'vitest'
import { getStoredReferrer, resolveStationNavTarget } from '@/core/session/referral'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

test.each([
  ['station-workbench', '开通你的专属分站'],
  ['customers', '你还没有开通分站'],
  ['station-earnings', '你还没有开通分站'],
  ['station-manage', '你还没有开通分站'],
  ['station-home', '分站不存在或未开通'],
])('who has no station is told so by %s', async (page, text) => {
  signIn()
  await visit(`/pkg-operator/${page}/index`)
  await screen.findByText(text)
})

test('a filter of the earnings looks through the later pages before it says that there are none', async () => {
  listCommissions(findStation('9001')!).at(-1)!.type = 'BOT'
  signIn(stationMasterId)
  await visit('/pkg-operator/station-earnings/index')
  await press('智能体佣金', 'tab')
  await screen.findByText('共 1 笔')
  await press('会员佣金', 'tab')
  await screen.findByText('该类型暂无收益')
})

test.each([
  ['ref', 'XILING'],
  ['code', undefined],
])(
  'a home opened with %s keeps the tabs in the station, and its pins when the feed fails',
  async (key, referrer) => {
    refuseNext('GET /recommend/smart-feed/feed', new Refusal('稍后再试'))
    await visit(`/pkg-operator/station-home/index?${key}=XILING`)
    await screen.findAllByText('站长主推')
    await press('推荐内容加载失败，点击重试')
    await screen.findByText('加载更多')
    expect(getStoredReferrer()).toBe(referrer)
    expect(resolveStationNavTarget('home', '')).toContain('code=XILING')
  },
)
