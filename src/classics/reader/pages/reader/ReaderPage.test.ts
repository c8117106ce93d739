import { refuseNext } from '@server/app'
import { readerId } from '@server/base/accounts'
import { Refusal } from '@server/base/answers'
import { findPlace } from '@server/classics/shelf'
import { fireEvent, screen } from '@testing-library/dom'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { classicsApi } from '@/classics/classicsApi'
import { currentPagePath } from '@/core/navigation/navigation'
import { wait } from '@/core/page/wait'
import { clearSession, suspendSession } from '@/core/session/session'
import * as dialogs from '@/platform/dialogs'
import { cutRoad, holdRoad } from '@/testing/cutRoad'
import { fill, press } from '@/testing/fill'
import { signIn } from '@/testing/signIn'
import { visit } from '@/testing/visit'

const read = (query: string) => visit(`/pkg-classics/reader/index?${query}`)
const firstChapter = 'bookId=4002&chapterId=4002-1'
const savedChapter = () => findPlace(readerId, '4002')?.chapterId
const tap = async (words: RegExp) =>
  (await screen.findAllByText(words, { selector: '.paragraph span' }))[0].click()

beforeEach(() => {
  signIn()
})

describe('the place in a book', () => {
  test('without a chapter the book opens where the person stopped; a turned page is saved, and in the address', async () => {
    await read('bookId=4002')
    await screen.findByText(/为政以德/)
    await screen.findByText('已定位到上次读到的章节')

    await press('下一章')
    await expect.poll(() => findPlace(readerId, '4002')).toMatchObject({ chapterId: '4002-3', progress: 15 })
    expect(currentPagePath()).toContain('chapterId=4002-3')
  })

  test('the next morning the book opens at the paragraph where it was left', async () => {
    const stack = await read('bookId=4002&chapterId=4002-4')
    await screen.findByText(/德不孤/)
    vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (this: Element) {
      return { bottom: this.textContent?.includes('德不孤') ? 200 : 0 } as DOMRect
    })
    await stack.relaunch('/pages/circles/index')
    await read('bookId=4002')
    const paragraph = (await screen.findByText(/德不孤/)).parentElement
    await expect.poll(() => paragraph?.getAttribute('aria-current')).toBe('true')
  })

  test.each([
    ['it cannot be read', 'bookId=4002', () => refuseNext('GET /classic/progress/4002', new Refusal('繁忙'))],
    ['the chapter is unknown', 'bookId=4002&chapterId=gone', () => {}],
  ])('the first chapter is not saved over it when %s', async (_, query, arrange) => {
    arrange()
    const stack = await read(query)
    await screen.findByText(/学而时习之/)
    await stack.relaunch('/pages/circles/index')
    await wait(50)
    expect(savedChapter()).toBe('4002-2')
  })

  test('a page that is left saves its chapter only if that has failed before, so that reading on elsewhere counts', async () => {
    refuseNext('PUT /classic/progress/4002', new Refusal('繁忙'))
    const stack = await read(firstChapter)
    await screen.findByText(/学而时习之/)
    await stack.relaunch('/pages/circles/index')
    await expect.poll(savedChapter).toBe('4002-1')

    const other = await read(firstChapter)
    await screen.findByText(/学而时习之/)
    await classicsApi.saveProgress('4002', '4002-9', 45)
    await other.relaunch('/pages/circles/index')
    await wait(50)
    expect(savedChapter()).toBe('4002-9')
  })

  test("a visitor's chapter does not become the place of whoever signs in", async () => {
    clearSession()
    const stack = await read('bookId=4002')
    await screen.findByText(/学而时习之/)
    suspendSession()
    signIn()
    await stack.relaunch('/pages/circles/index')
    await wait(50)
    expect(savedChapter()).toBe('4002-2')
  })

  test('a chapter that fails says so and is not saved; each retry keeps the chapter', async () => {
    refuseNext('GET /classics/4002', new Refusal('书库繁忙'))
    refuseNext('GET /classic/chapters/4002-4', new Refusal('正文繁忙'))
    const stack = await read('id=4002&chapterId=4002-4')
    await screen.findByText('书库繁忙')
    await press('重试')
    await screen.findByText('正文繁忙')
    await stack.push('/pages/circles/index')
    await stack.back()
    expect(savedChapter()).toBe('4002-2')

    await press('重试')
    await screen.findByText(/里仁为美/)
    await expect.poll(savedChapter).toBe('4002-4')
  })

  test('of two quick turns only the second shows and is saved', async () => {
    await read('bookId=4002&chapterId=4002-2')
    await screen.findByText(/为政以德/)
    const held = holdRoad('GET /classic/chapters/4002-3')
    await press('下一章')
    const letGo = await held
    await press('下一章')
    await screen.findByText(/里仁为美/)
    letGo()
    await wait(50)
    screen.getByText(/里仁为美/)
    expect(savedChapter()).toBe('4002-4')
  })

  test('a paragraph of the first chapter is not looked for in the chapter where the person stopped', async () => {
    await read('bookId=4002&pos=3')
    await screen.findByText(/为政以德/)
    await wait(300)
    expect(document.querySelector('.paragraph[aria-current="true"]')).toBeNull()
  })

  test('a sub-chapter opens itself, at the paragraph that the link names', async () => {
    await read('bookId=4014&chapterId=4014-2&pos=0.6')
    const paragraph = (await screen.findByText(/采菊东篱下/)).parentElement
    await expect.poll(() => paragraph?.getAttribute('aria-current')).toBe('true')
  })
})

test('script and brightness change at once, and are there for the next book', async () => {
  await read(firstChapter)
  await press('打开阅读设置')
  await press('原貌', 'tab')
  await screen.findByText(/學而時習之/)
  const slider = screen.getByRole('slider')
  fireEvent.input(slider, { target: { value: 50 } })
  fireEvent.change(slider)

  await read('bookId=4003&chapterId=4003-8')
  await screen.findByText(/水善利萬物/)
  expect(document.querySelector<HTMLElement>('.dimming')?.style.opacity).toBe('0.35')
})

describe('aids', () => {
  test('a paragraph is explained once, from its own characters, and anew after a failure', async () => {
    const translate = vi.spyOn(classicsApi, 'translate').mockResolvedValueOnce({ translation: ' ' })
    await read(firstChapter)
    await tap(/学而时习之/)
    await screen.findByText('解读未返回内容，请稍后重试。')
    await press('重试')
    await screen.findByText('白话译文')
    await press('关闭')
    await tap(/学而时习之/)
    await screen.findByText('白话译文')
    expect(translate).toHaveBeenCalledTimes(2)
    expect(translate).toHaveBeenLastCalledWith(expect.stringContaining('學而時習之'), '论语 · 学而第一')
  })

  test('a text without punctuation gets it', async () => {
    await read('bookId=4022')
    await tap(/^\p{sc=Han}{8,}$/u)
    await press('为这段加标点')
    await screen.findByText(/。/, { selector: '.punctuated' })
  })

  test('a segment that differs from its paragraph is not punctuated, and an overlay of another length not shown', async () => {
    vi.spyOn(classicsApi, 'chapterSegments').mockResolvedValue([{ id: 's', sortOrder: 0, content: '别的话' }])
    vi.spyOn(classicsApi, 'chapterSimplified').mockResolvedValue({
      segments: [{ sortOrder: 0, text: '别的话', converted: true }],
    })
    await read(firstChapter)
    await tap(/學而時習之/)
    await press('为这段加标点')
    await screen.findByText('本章段落正在更新，暂不能断句')
  })

  test('a visitor reads, and is asked to sign in for the rest', async () => {
    clearSession()
    await read(firstChapter)
    await tap(/学而时习之/)
    await press('去登录')
    await expect.poll(currentPagePath).toBe('/pkg-auth/login/index')
  })
})

describe('bookmarks and notes', () => {
  async function beginNote() {
    await read(firstChapter)
    await screen.findByText(/巧言令色/)
    await press('笔记')
    await tap(/巧言令色/)
    await fill('批注', '话太好听，就要留神。')
  }

  test('a note whose answer was lost stays in its editor, and is kept once', async () => {
    const confirm = vi.spyOn(dialogs, 'confirm').mockResolvedValue(false)
    await beginNote()
    cutRoad('POST /classic/notes/4002', 'back')
    await press('保存笔记')
    await screen.findByText(/网络连接失败/)
    screen.getByDisplayValue('话太好听，就要留神。')

    await fill('批注', '话太好听，更要留神。')
    await press('保存笔记')
    await expect.poll(() => confirm.mock.lastCall).toMatchObject([{ title: '批注已保存' }])
    const written = (await classicsApi.notes('4002')).filter(({ position }) => position === 2)
    expect(written).toMatchObject([
      { noteContent: '话太好听，更要留神。', originalText: expect.stringContaining('鲜矣仁') },
    ])
    await expect.poll(() => screen.getAllByRole('button', { name: '本句有 1 条笔记' })).toHaveLength(2)
  })

  test('words written into a note that was deleted elsewhere become a new note', async () => {
    vi.spyOn(dialogs, 'confirm').mockResolvedValue(false)
    await read(firstChapter)
    await press('本句有 1 条笔记')
    await fill('批注', '先问自己。')
    await classicsApi.removeNote('n1')
    await press('保存笔记')
    await expect
      .poll(() => classicsApi.notes('4002'))
      .toMatchObject([{ position: 3, noteContent: '先问自己。' }])
  })

  test('a half-written note is there after a reload, and where it was closed, until it is saved', async () => {
    vi.spyOn(dialogs, 'confirm').mockResolvedValue(false)
    await beginNote()
    await read(firstChapter)
    await screen.findByDisplayValue('话太好听，就要留神。')
    await press('关闭')
    await press('本句有 1 条笔记')
    await fill('批注', '先问自己。')
    await press('关闭')

    await read(firstChapter)
    await screen.findByText(/巧言令色/)
    await press('笔记')
    expect(screen.queryByRole('dialog')).toBeNull()
    await tap(/巧言令色/)
    await screen.findByDisplayValue('话太好听，就要留神。')
    await press('保存笔记')
    await press('本句有 1 条笔记')
    await expect.poll(() => screen.queryByDisplayValue(/话太好听/)).toBeNull()
  })

  test.each([
    ['while it is being changed here', async () => {}],
    [
      'before the changes are taken up again',
      async () => {
        await press('关闭')
        await read(firstChapter)
        await press('本句有 1 条笔记')
      },
    ],
  ])('a note that is changed elsewhere %s stays, beside a new one', async (_, goOn) => {
    vi.spyOn(dialogs, 'confirm').mockResolvedValue(false)
    await read(firstChapter)
    await press('本句有 1 条笔记')
    await fill('批注', '先问自己。')
    await classicsApi.updateNote('n1', '在另一部手机上改过。')
    await goOn()
    await press('保存笔记')
    await expect
      .poll(async () => (await classicsApi.notes('4002')).map(({ noteContent }) => noteContent))
      .toEqual(['先问自己。', '在另一部手机上改过。'])
  })

  test('bookmarks that failed to load are not "none", and one of them leads to its chapter', async () => {
    refuseNext('GET /classic/bookmarks', new Refusal('服务繁忙'))
    await read(firstChapter)
    await press('打开目录、书签和笔记')
    await press('书签', 'tab')
    await screen.findByText('服务繁忙')
    await press('重试')
    await press(/学而不思则罔/)
    const paragraph = (await screen.findByText(/学而不思则罔/, { selector: '.paragraph span' })).parentElement
    await expect.poll(() => paragraph?.getAttribute('aria-current')).toBe('true')
  })
})
