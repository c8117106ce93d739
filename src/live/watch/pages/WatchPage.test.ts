import { refuseNext } from '@server/app'
import { endSessions, expireAccessTokens, practitionerId, readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { findMember, removeMember } from '@server/circles/browse/memberships'
import { countOnline } from '@server/live/rooms/audience'
import { listEvents } from '@server/live/rooms/events'
import { endRoom } from '@server/live/rooms/life'
import { findRoom, rooms } from '@server/live/rooms/rooms'
import { addCoins, getCoins } from '@server/payments/coins'
import { callAs } from '@server/testing/callAs'
import { fireEvent, screen, within } from '@testing-library/dom'
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { currentPagePath } from '@/core/navigation/navigation'
import { appHidden, appShown } from '@/platform/appVisibility'
import { cutRoad, holdAnswer, holdRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { enterRoom, openRoom, passUntil, swipe, watchPage } from '@/testing/watchLive'
import { readReturnRoute } from './leaveWatchPage'

beforeEach(() => void vi.useFakeTimers({ shouldAdvanceTime: true }))
afterEach(() => vi.useRealTimers())

const room = () => findRoom('6009')!
const player = () => screen.findByLabelText('直播画面')
const said = (text: string) => within(screen.getByRole('list', { name: '公屏' })).queryAllByText(text)

describe('the room', () => {
  test('a visitor is counted, reads what is said, and is never sent to sign in', async () => {
    await enterRoom()
    await expect.poll(() => countOnline(room())).toBe(room().seeded.online + 1)
    await callAs(practitionerId, 'POST /live/rooms/6009/comment', { content: '好壶' })
    await passUntil(() => said('好壶').length)
    await press('心意')
    await screen.findByText('登录后可以表达心意')
    expect(currentPagePath()).toBe(`${watchPage}?id=6009`)
  })

  test('swiping on reaches every room on air, and is counted in the last one alone', async () => {
    const onAir = rooms.records.filter(({ status }) => status === 'LIVING')
    await enterRoom()
    const seen = new Set<string>()
    for (const _ of onAir) {
      await swipe()
      await player()
      seen.add(currentPagePath())
    }
    expect(seen.size).toBe(onAir.length)
    await expect
      .poll(() => onAir.filter((one) => countOnline(one) > one.seeded.online).map(({ id }) => id))
      .toEqual(['6009'])
  })

  test('a live that ends leads on to the next one', async () => {
    await enterRoom()
    endRoom(room())
    await passUntil(() => screen.queryByText(/秒后进入下一场直播/))
    expect(screen.queryByLabelText('直播画面')).toBeNull()
    await passUntil(() => currentPagePath() !== `${watchPage}?id=6009`)
    await player()
  })

  test('who is put out of the circle during its live sees no more of it', async () => {
    Object.assign(room(), { circleId: '103', visibility: 'CIRCLE_ONLY' })
    signIn(readerId)
    await enterRoom()
    removeMember(findMember('103', readerId)!)
    await passUntil(() => screen.queryByText('这场直播仅圈内成员可见'))
    expect([screen.queryByLabelText('直播画面'), ...said('茶渣别留在壶里过夜，那不叫养壶')]).toEqual([null])
  })

  test('a broken stream is tried five times, and then left to the viewer', async () => {
    await enterRoom()
    for (const [index, seconds] of [1, 2, 4, 7, 8].entries()) {
      const broken = await player()
      fireEvent.error(broken)
      await screen.findByText(`网络波动，${seconds} 秒后尝试第 ${index + 1} 次恢复…`)
      await passUntil(() => !broken.isConnected)
    }
    fireEvent.error(await player())
    await screen.findByText(/^画面连续恢复失败/)
    await press('重新连接')
    await player()
  })

  test('a load that falls into a hide is done again when the page is shown', async () => {
    const held = holdRoad('GET /live/rooms/6009/play-url')
    await openRoom()
    const goOn = await held
    appHidden.emit()
    goOn()
    await vi.advanceTimersByTimeAsync(6000)
    expect([screen.queryByLabelText('直播画面'), countOnline(room())]).toEqual([null, room().seeded.online])
    appShown.emit()
    await player()
  })

  test.each([
    ['/pkg-live/plaza/index', '/pkg-live/plaza/index'],
    ['//elsewhere.example', ''],
    ['/\\elsewhere.example', ''],
    ['https://elsewhere.example', ''],
  ])('the way back %s is %j', (given, kept) => expect(readReturnRoute(given)).toBe(kept))
})

describe('talking', () => {
  beforeEach(() => signIn(readerId))

  async function say(text: string) {
    await press('说点什么…')
    await fill('发送公屏消息', text)
    await press('发送')
  }

  async function enterChat() {
    await enterRoom()
    await passUntil(async () => {
      await callAs(practitionerId, 'POST /live/rooms/6009/comment', { content: '在吗' })
      return said('在吗').length
    })
  }

  test('a viewer whose rights were not answered gets them later', async () => {
    refuseNext('GET /live/rooms/6009/watch-context', new Refusal('服务繁忙', 500, 500))
    await openRoom()
    await passUntil(() => screen.queryByText(/茶渣别留在壶里过夜/))
    await press(/^点赞/)
    await expect.poll(() => listEvents(room(), 'like')).toHaveLength(1)
  })

  test('who cannot enter the chat group reads what is said all the same', async () => {
    refuseNext('POST /im/user-sig', new Refusal('服务繁忙', 500, 500))
    await enterRoom()
    await callAs(practitionerId, 'POST /live/rooms/6009/comment', { content: '在吗' })
    await passUntil(() => said('在吗').length)
  })

  test("one's own comment stands there once, beside those of others", async () => {
    await enterChat()
    await say('同问')
    await expect.poll(() => localStorage.getItem('draft:live-comment:6009')).toBeNull()
    await callAs(practitionerId, 'POST /live/rooms/6009/comment', { content: '稍等' })
    await passUntil(() => said('稍等').length)
    expect(said('同问')).toHaveLength(1)
  })

  test('a comment whose answer was lost is not offered to be sent again', async () => {
    await enterChat()
    cutRoad('POST /live/rooms/6009/comment', 'back')
    await say('这把壶多大')
    await passUntil(() => said('这把壶多大').length && !screen.queryByRole('textbox'))
    expect(said('这把壶多大')).toHaveLength(1)
    await press('说点什么…')
    expect(await screen.findByRole('textbox')).toHaveProperty('value', '')
  })

  test('who must sign in again on the way comes back to the room and to their words', async () => {
    await enterRoom()
    const held = holdRoad('POST /live/rooms/6009/comment')
    await say('这把壶多大')
    const goOn = await held
    endSessions(readerId)
    goOn()
    await passUntil(() => !screen.queryByLabelText('直播画面'))
    await press('密码登录', 'tab')
    await fill('手机号', '13800000001')
    await fill('登录密码', 'modeng123')
    screen.getByRole('checkbox').click()
    await press('登录')
    await screen.findByText(/茶渣别留在壶里过夜/)
    await press('说点什么…')
    expect(await screen.findByRole('textbox')).toHaveProperty('value', '这把壶多大')
  })

  test('a refused comment is back in the field, but never in that of the next room', async () => {
    await enterRoom()
    refuseNext('POST /live/rooms/6009/comment', new Refusal('发言太快'))
    await say('这把壶多大')
    await screen.findByText('发言太快')
    expect(said('这把壶多大')).toEqual([])
    expect(await screen.findByRole('textbox')).toHaveProperty('value', '这把壶多大')

    const held = holdRoad('POST /live/rooms/6009/comment')
    await press('发送')
    const goOn = await held
    await swipe()
    refuseNext('POST /live/rooms/6009/comment', new Refusal('还是太快'))
    goOn()
    await screen.findByText('还是太快')
    await passUntil(() => !screen.queryByRole('textbox'))
  })
})

test('who may not give before their identity is verified is led there', async () => {
  signIn(readerId)
  await enterRoom()
  await press('心意')
  await press('去认证')
  await expect.poll(currentPagePath).toBe('/pkg-mine/verification/index')
})

describe('giving', () => {
  beforeEach(async () => {
    signIn(practitionerId)
    addCoins(practitionerId, 60 - getCoins(practitionerId))
    await enterRoom()
    await press('心意')
    await press('确认限额并开启提醒')
    await press(/端砚/, 'radio')
  })

  async function give(balance = 60) {
    await press('送出心意')
    await screen.findByText(new RegExp(`当前余额 ${balance} `))
    await press('确认送出')
  }

  test('a gift whose answer was lost is not charged again, though the coins for it are gone', async () => {
    cutRoad('POST /live/rooms/6009/gifts', 'back')
    await give()
    await screen.findByText(/网络/)
    await screen.findByText('余额 10 国学币')
    await give(10)
    await screen.findByText('心意已送达')
    await vi.advanceTimersByTimeAsync(2000)
    expect([getCoins(practitionerId), said('送出 端砚 x1').length]).toEqual([10, 1])

    await press('心意')
    await press('送出心意')
    await screen.findByText('国学币余额不足')
  })

  test('coins that were spent elsewhere meanwhile bring the offer to buy more, also with a token to renew', async () => {
    addCoins(practitionerId, -30)
    expireAccessTokens()
    await give()
    await screen.findByText('余额不足，选择充值档位')
    await press('取消')
    expect(getCoins(practitionerId)).toBe(30)
  })

  test('coins that were bought while the sheet stood open are there when the page is shown again', async () => {
    appHidden.emit()
    addCoins(practitionerId, 600)
    appShown.emit()
    await screen.findByText('余额 660 国学币')
  })

  test('a gift that is answered late is not taken off a balance that has it in it already', async () => {
    const held = holdAnswer('POST /live/rooms/6009/gifts')
    await give()
    const goOn = await held
    await press('关闭')
    const comments = holdRoad('GET /live/rooms/6013/comments?page=1&pageSize=20')
    await swipe()
    await comments // are asked for when the next room's rights are known
    await press('心意')
    await screen.findByText('余额 10 国学币')
    goOn()
    await screen.findByText('心意已送达')
    await screen.findByText(/今日已送 50 /)
    screen.getByText('余额 10 国学币')
  })

  test('a gift that is answered after a swipe is paid, but not shown in the next room', async () => {
    const held = holdRoad('POST /live/rooms/6009/gifts')
    await give()
    const goOn = await held
    await press('关闭')
    await swipe()
    goOn()
    await screen.findByText('心意已送达')
    expect([getCoins(practitionerId), screen.queryAllByText(/送出 端砚/)]).toEqual([10, []])
  })
})
