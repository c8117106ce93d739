import { refuseNext } from '@server/app'
import { readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { findPlace } from '@server/classics/shelf'
import { screen } from '@testing-library/dom'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { classicsApi } from '@/classics/classicsApi'
import { wait } from '@/core/page/wait'
import * as dialogs from '@/platform/dialogs'
import * as http from '@/platform/http'
import * as scrolling from '@/platform/pageStack/scrolling'
import { writeStorage } from '@/platform/storage'
import { holdRoad } from '@/testing/cutRoad'
import { press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

/** The page's audio element, once it was told to play a sentence. */
let speaker: HTMLMediaElement | undefined
let requests: Record<string, string>[]
let download: () => Promise<Blob>

beforeEach(() => {
  signIn()
  speaker = undefined
  requests = []
  download = async () => new Blob(['sound'])
  vi.spyOn(http, 'downloadFile').mockImplementation((address) => {
    requests.push(Object.fromEntries(new URLSearchParams(address.split('?')[1])))
    return download()
  })
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockImplementation(async function (this: HTMLMediaElement) {
    if (this.src.startsWith('blob:')) speaker = this
    this.dispatchEvent(new Event('playing'))
    if (speaker !== this) this.dispatchEvent(new Event('ended')) // the silence that unlocks it
  })
})
afterEach(() => {
  vi.useRealTimers()
})

const address = '/pkg-classics/audiobooks/player?id=4002'
const place = () => findPlace(readerId, '4002')
const lastAsked = () => requests.at(-1)?.text

async function listenAt(chapterId: string, sentence = 0) {
  await classicsApi.saveProgress('4002', chapterId, 100)
  writeStorage('classics_heard:4002', { chapterId, sentence })
  const stack = await visit(address)
  await screen.findByText(/轻点任意句/)
  return stack
}

async function finishSentence() {
  await expect.poll(() => speaker).toBeDefined()
  const finished = speaker
  speaker = undefined
  finished?.dispatchEvent(new Event('ended'))
}

test('it goes on into the next chapter, and at the chosen speed', async () => {
  await listenAt('4002-1', 99)
  await press('播放')
  await expect.poll(lastAsked).toContain('患不知人也')
  await finishSentence()
  await expect.poll(lastAsked).toContain('為政以德')
  await expect.poll(place).toMatchObject({ chapterId: '4002-2', progress: 10 })
  await finishSentence()
  await expect.poll(lastAsked).toContain('思無邪')

  for (let tap = 0; tap < 5; tap++) await press(/^语速/)
  expect(requests.slice(-5).map(({ rate }) => rate)).toEqual(['25%', '50%', '75%', '100%', '-25%'])
})

test('the end of the book ends the reading', async () => {
  await listenAt('4002-20', 99)
  await press('播放')
  await finishSentence()
  await screen.findByRole('button', { name: '播放' })
  expect(requests).toHaveLength(1)
})

test.each([
  ['is refused', () => (download = () => Promise.reject(new Error('downloadFile:fail 404')))],
  ['never comes', () => (download = () => new Promise(() => {}))],
  [
    'may not be played',
    () => vi.mocked(HTMLMediaElement.prototype.play).mockRejectedValue(new Error('NotAllowed')),
  ],
])('speech that %s is tried three times', async (_, arrange) => {
  await listenAt('4002-1')
  arrange()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  screen.getByRole('button', { name: '播放' }).click()
  await vi.advanceTimersByTimeAsync(120_000)
  screen.getByText('朗读服务暂不可用，请稍后重试')
  expect(requests.map((request) => 'retry' in request)).toEqual([false, true, true])
})

test('speech that comes after a pause stays silent', async () => {
  await listenAt('4002-1')
  let arrive = (_: Blob) => {}
  download = () => new Promise((resolve) => (arrive = resolve))
  await press('播放')
  await press('暂停')
  arrive(new Blob(['sound']))
  await wait(20)
  expect(speaker).toBeUndefined()
})

test('whoever leaves is told where it goes on, and it does so until they have read on', async () => {
  const toast = vi.spyOn(dialogs, 'toast')
  await listenAt('4002-2')
  await press('播放')
  await finishSentence()
  await press('返回上一页')
  expect(toast).toHaveBeenLastCalledWith('朗读已停，下次从第 2 句接着听')

  await visit(address)
  await screen.findByText(/^2 \/ \d+ 句$/)
  await classicsApi.saveProgress('4002', '4002-3', 15)
  await visit(address)
  await screen.findByText(/^1 \/ \d+ 句$/)
  expect(place()).toMatchObject({ chapterId: '4002-3', progress: 15 })
})

test('the text follows the reading, and stays where it is at a chosen sentence and at a pause', async () => {
  const scroll = vi.spyOn(scrolling, 'showInPage')
  await listenAt('4002-1')
  await press('播放')
  await finishSentence()
  await expect.poll(() => scroll.mock.calls.length).toBe(2)
  await press(/患不知人也/)
  await finishSentence()
  await expect.poll(lastAsked).toContain('人不知而不慍')
  await press('暂停')
  await screen.findByRole('button', { name: '播放' })
  expect(scroll).toHaveBeenCalledTimes(2)
})

test.each([
  ['GET /classic/progress/4002', /学而时习之/],
  ['GET /classic/chapters/4002-2', '本章加载失败'],
])('nothing is saved after %s has failed', async (call, shown) => {
  const before = place()
  refuseNext(call, new Refusal('服务繁忙'))
  await visit(address)
  await screen.findByText(shown)
  await wait(50)
  expect(place()).toBe(before)
})

test('a late chapter neither shows under another title nor speaks after the page has gone', async () => {
  const stack = await listenAt('4002-1')
  async function choose(title: RegExp, id: string) {
    const held = holdRoad(`GET /classic/chapters/${id}`)
    await press('打开听书目录')
    await press(title)
    return held
  }
  const letThirdGo = await choose(/八佾第三/, '4002-3')
  const letFourthGo = await choose(/里仁第四/, '4002-4')
  letThirdGo()
  await wait(50)
  expect(screen.queryByText(/八佾舞于庭/)).toBeNull()

  await stack.relaunch('/pages/circles/index')
  letFourthGo()
  await wait(50)
  expect(requests).toEqual([])
  expect(place()?.chapterId).toBe('4002-1')
})

test('a question pauses the reading, which is offered again at its sentence when that is out of sight', async () => {
  const chat = vi.spyOn(classicsApi, 'companionChat')
  await listenAt('4002-1')
  await press('播放')
  await finishSentence()
  await press(/人不知而不愠/)
  await press('白话翻译')
  await screen.findByText(/【白话译文】/)
  screen.getByRole('button', { name: '继续朗读' })

  refuseNext('POST /classic/companion/chat', new Refusal('内部错误'))
  await press('这一句什么意思')
  await screen.findByText('AI 伴读暂不可用，请稍后重试')
  expect(chat.mock.lastCall).toMatchObject([
    '4002-1',
    '「人不知而不愠，不亦君子乎？”」这一句是什么意思？',
    [{ role: 'user' }, { role: 'assistant' }],
  ])

  await press('关闭 AI 伴读')
  await press('下一句')
  requests = []
  await press('继续听书（第 2 句）')
  await expect.poll(lastAsked).toContain('有朋自遠方來')
})

test('the reading goes on by itself after a question about what is on the screen', async () => {
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 100, 300, 40))
  await listenAt('4002-1')
  await press('播放')
  await finishSentence()
  await press('伴读')
  await press('这一句什么意思')
  await screen.findByRole('button', { name: '继续朗读' })
  requests = []
  await press('关闭 AI 伴读')
  await expect.poll(lastAsked).toContain('有朋自遠方來')
})

test.each([
  ['another book', async () => press('播放')],
  ['a film', async () => void document.body.appendChild(document.createElement('video')).play()],
])('the reading pauses as soon as %s is heard on another page', async (_, begin) => {
  const stack = await listenAt('4002-1')
  await press('播放')
  await expect.poll(lastAsked).toContain('學而時習之')
  await stack.push('/pkg-classics/audiobooks/player?id=4003')
  await screen.findByText(/^第 \d+ \/ 81 章$/)
  await begin()
  await stack.back()
  await screen.findByRole('button', { name: '播放' })
})
