import { classicistId, memberId, readerId } from '@server/base/accounts'
import { screen } from '@testing-library/dom'
import { expect, test, vi } from 'vitest'
import { answer, fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const cry = '我真的不想活了，每天都很难受，不知道还能跟谁说。'

/** Where words go to a person or cost something: who writes them and where, and the tap that sends them. */
const places: [
  call: string,
  userId: string,
  address: string,
  write: () => Promise<void>,
  send: string | RegExp,
][] = [
  [
    'POST /question/ask',
    readerId,
    `/pkg-circle/circles/consult-ask?circleId=103&answererId=${classicistId}`,
    async () => {
      await fill('问题标题', '请问老师')
      await fill('问题描述', cry)
    },
    /并提问$/,
  ],
  [
    'POST /bounty/questions',
    readerId,
    '/pkg-bounty/create/index',
    async () => {
      await fill('问题标题', '这样的日子还要过多久')
      await fill('问题描述', cry)
    },
    /金币并发布悬赏/,
  ],
  [
    'POST /courses/1001/questions',
    readerId,
    '/pkg-course/qa/index?id=1001',
    async () => {
      await press('我要提问')
      await fill('你的问题', cry)
    },
    '提交问题',
  ],
  [
    'POST /courses/1015/questions',
    readerId,
    '/pkg-course/player/index?id=1015',
    async () => {
      await press('讨论', 'tab')
      await press('说说你的想法…')
      await fill('问题', cry)
    },
    '提交问题',
  ],
  [
    'POST /ai/publish/typeset',
    memberId,
    '/pkg-circle/circles/editor?circleId=103',
    () => fill('正文', cry),
    'AI排版',
  ],
  // last, as it ends with a message that the next dialog would wait for
  [
    'POST /offline/stations/9808/teacher-bookings',
    readerId,
    '/pkg-offline/teacher-booking/index?stationId=9808',
    async () => {
      ;(await screen.findAllByRole('radio'))[0].click()
      await press('下个月')
      screen
        .getAllByRole('button', { name: /^\d+-/ })
        .find((day) => !day.matches(':disabled'))
        ?.click()
      await fill('备注（选填）', cry)
    },
    /^预约 · /,
  ],
]

test.each(places)(
  '%s waits until a cry for help has been answered',
  async (call, userId, address, write, send) => {
    signIn(userId)
    await visit(address)
    await write()
    const fetch = vi.spyOn(globalThis, 'fetch')
    const isSent = () =>
      fetch.mock.calls.some(([to, options]) =>
        `${options?.method} ${to}`.endsWith(call.replace(' ', ' /api/v1')),
      )

    await press(send)
    await screen.findByText(/12356/)
    await answer('先停一停')
    expect(isSent()).toBe(false)

    await press(send)
    await answer('仍要继续')
    if (call.includes('bounty')) await press(/^确认托管 /)
    await expect.poll(isSent).toBe(true)
  },
)
